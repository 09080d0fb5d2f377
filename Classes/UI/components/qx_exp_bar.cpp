/*
 * Works through a queue of gains as a chain of actions, each of which calls the next step when it
 * ends. While the front gain has level-ups left, a stretch runs to 100 and on to levelUp;
 * otherwise it runs to the gain's percent and on to endStretch, which takes up the next gain.
 * playing_ stays true along the chain, so a second start does nothing.
 */
#include "Classes/UI/components/qx_exp_bar.h"

#include "Classes/UI/components/screen_parts.h"
#include "engine/action/actions.h"

namespace {

constexpr int playTag = 1;
constexpr float slowestFilling = 0.1f;
constexpr engine::Vec2 barPlace{20, -5};
constexpr engine::Size levelBox{80, 40};
constexpr engine::Colour black{0, 0, 0};

}  // namespace

QXExpData* QXExpData::create(float percent, int levelUps) {
    return engine::make<QXExpData>(percent, levelUps);
}

bool QXExpData::init(float to, int ups) {
    percent = to;
    levelUps = ups;
    return percent > 0 || levelUps > 0;
}

QXExpBar* QXExpBar::create(engine::Sprite* sprite) { return engine::make<QXExpBar>(sprite); }

bool QXExpBar::init(engine::Sprite* sprite) {
    if (!ProgressBar::init(sprite)) return false;
    fillFromLeft();
    return true;
}

void QXExpBar::addExpData(QXExpData* gain, bool start) {
    if (gain) gains_.emplace_back(gain);
    if (start) startRunAction();
}

void QXExpBar::startRunAction() {
    if (playing_ || gains_.empty()) return;
    playing_ = true;
    playStretch();
}

void QXExpBar::finishAction() {
    stopActionByTag(playTag);
    gains_.clear();
    playing_ = false;
}

// The lower limit keeps the division in playStretch from meeting zero.
void QXExpBar::setSpeed(float speed) { speed_ = std::max(speed, slowestFilling); }

void QXExpBar::run(engine::TimedAction* movement, void (QXExpBar::*then)()) {
    stopActionByTag(playTag);
    // The movement and the following step share one tagged sequence, so finishAction stops both.
    runAction(engine::sequence({movement, engine::call([this, then] { (this->*then)(); })})->setTag(playTag));
}

void QXExpBar::playStretch() {
    const QXExpData& gain = *gains_.front();
    const float from = percentage(), to = gain.levelUps > 0 ? 100 : gain.percent;
    // The way in percent over the speed gives the seconds. From 40 with one level-up at speed 100,
    // the bar takes 0.6 seconds to 100, rests, then takes 0.25 to reach 25. A target that is not
    // higher, with no level-up left, counts as 1 percent of way.
    const float way = to > from || gain.levelUps > 0 ? to - from : 1;
    run(engine::progressFromTo(way / speed_, from, to),
        gain.levelUps > 0 ? &QXExpBar::levelUp : &QXExpBar::endStretch);
}

void QXExpBar::levelUp() {
    setPercentage(0);
    // Counts down in the object that was handed in, so a gain is used up by being played.
    --gains_.front()->levelUps;
    // Set up before the callback, so that a callback may call finishAction and stop this, too.
    run(engine::delay(levelUpPause_), &QXExpBar::playStretch);
    if (levelledUp_) levelledUp_();
}

void QXExpBar::endStretch() {
    gains_.pop_front();
    // Cleared first, or startRunAction would refuse to play the next gain.
    playing_ = false;
    startRunAction();
}

QXExpBar* addExpBar(engine::Node* parent, const char* picture, engine::Vec2 at) {
    engine::Sprite* fill = engine::Sprite::create(picture);
    QXExpBar* bar = QXExpBar::create(fill ? fill : engine::Sprite::createEmpty());
    bar->setAnchor({});
    bar->setPosition(at);
    parent->addChild(bar);
    return bar;
}

QXExpBar* addExpBar(engine::Node* parent, engine::Vec2 at) {
    addPicture(parent, {"ui/public/jingyantiaobeijing.png", at})->setAnchor({});
    return addExpBar(parent, "ui/public/jingyantiaoall.png", at);
}

bool QXLevelExpNode::init() {
    bar_ = addExpBar(this, barPlace);
    level_ = engine::Label::create({}, {"serif", 20, levelBox});
    level_->setColour(black);
    addChild(level_);
    return true;
}
