/*
 * Queues pictures that fill the window and shows them one at a time, and lets lines of text rise
 * over the running scene. A picture stays in the queue while it is up; when it leaves the scene it
 * takes itself out and asks for the next one a frame later. Lines are collected between begin and
 * end, then shown at once or, during a level-up, kept until play() runs with nothing up. The end
 * time of the last lines is what a level-up reads to know how long to wait.
 */
#include "Classes/UI/effects/qx_effect_manager.h"

#include <algorithm>

#include "Classes/UI/components/screen_parts.h"
#include "Classes/model/game_global.h"
#include "Classes/util/amount_text.h"
#include "Classes/util/qx_vol.h"
#include "Classes/util/text.h"
#include "engine/action/actions.h"
#include "engine/app/director.h"
#include "engine/base/clock.h"
#include "engine/base/scheduler.h"

namespace {

constexpr int aboveScreens = 2000;
constexpr float secondsBeforePlay = 0.1f;

constexpr float lineHeight = 40, rise = 20;
constexpr float secondsBetweenLines = 0.2f, appearSeconds = 0.4f, readSeconds = 1, leaveSeconds = 0.5f;
constexpr size_t lastToWaitLonger = 4;
constexpr TextLook prizeLook{26, {255, 153, 0}};

float secondsBefore(size_t line) {
    return secondsBetweenLines * static_cast<float>(std::min(line, lastToWaitLonger));
}

// Whatever the screen does next, it can be read to its end.
void showLine(engine::Node* stage, const std::string& text, engine::Vec2 at, size_t number) {
    engine::Node* line = createBand(text, prizeLook);
    line->setPosition(at);
    // A line is on the stage through its delay, so it must be invisible until its turn.
    setOpacityOfAll(line, 0);
    stage->addChild(line, aboveScreens);
    line->runAction(engine::sequence(
        {engine::delay(secondsBefore(number)),
         engine::together({fadeOfAll(appearSeconds, 0, 255),
                           engine::easeOut(engine::moveBy(appearSeconds, {0, rise}), 2)}),
         engine::delay(readSeconds),
         engine::together({fadeOfAll(leaveSeconds, 255, 0), engine::moveBy(leaveSeconds, {0, rise})}),
         engine::removeSelf()}));
}

}  // namespace

void QXEffectLayer::onEnter() {
    Layer::onEnter();
    // This can be negative once the lines have gone; the maximum below then falls back to the
    // short delay.
    const float whenRead = getEffectType() == EFFECT_LEVEL_UP ? effects().secondsOfPrizes() : 0;
    scheduleOnce("play", std::max(secondsBeforePlay, whenRead), [this](float) { play(); });
}

void QXEffectLayer::onLeave() {
    Layer::onLeave();
    // effects() would make a new manager if there were none, so while the game is being torn down
    // it must not be called.
    if (!GameGlobal::exists() || !GameGlobal::instance()->gEffectMgr) return;
    effects().removeEffect(this);
    // In the next frame, as the whole scene may be on its way out.
    engine::scheduler().post([] {
        // Asked again, as the game state may have gone in the meantime.
        if (GameGlobal::exists() && GameGlobal::instance()->gEffectMgr) effects().play();
    });
}

QXEffectManager& effects() {
    auto& manager = GameGlobal::instance()->gEffectMgr;
    if (!manager) manager = std::make_shared<QXEffectManager>();
    return *manager;
}

void QXEffectManager::addEffect(QXEffectLayer* effect) {
    if (!effect || !(effect->getEffectType() & received_)) return;
    queue_.emplace_back(effect);
    play();
}

void QXEffectManager::play(engine::Node* stage) {
    if (!stage) stage = engine::director().runningScene();
    if (!stage || isShown(EFFECT_ALL)) return;
    // Before the next picture is added, so that a level-up entering now already finds the end time
    // of these lines and waits for them.
    if (postponed_) showPrizes(*std::exchange(postponed_, std::nullopt));
    // The queue is in order of arrival, so this is the oldest of an open kind. With open_ at 0
    // nothing matches and the pictures wait.
    const auto next = std::find_if(queue_.begin(), queue_.end(),
                                   [this](const auto& effect) { return effect->getEffectType() & open_; });
    if (next != queue_.end()) stage->addChild(next->get(), aboveScreens);
}

bool QXEffectManager::isShown(int kinds) const {
    return std::any_of(queue_.begin(), queue_.end(), [kinds](const auto& effect) {
        // Waiting effects are in the queue too; having a parent is what tells the one on the
        // screen.
        return effect->parent() && (effect->getEffectType() & kinds);
    });
}

void QXEffectManager::removeEffect(int kinds, bool removeShown) {
    const auto matches = std::stable_partition(queue_.begin(), queue_.end(), [kinds](const auto& effect) {
        return !(effect->getEffectType() & kinds);
    });
    // Taken out of the queue before they leave the scene: onLeave calls removeEffect as well, and
    // would otherwise change the queue during the loop. These references keep the layers alive
    // until then.
    const std::vector<engine::Ref<QXEffectLayer>> removed(matches, queue_.end());
    queue_.erase(matches, queue_.end());
    if (!removeShown) return;
    for (const auto& effect : removed) effect->removeFromParent();
}

void QXEffectManager::removeEffect(const QXEffectLayer* effect) {
    const auto found = std::find(queue_.begin(), queue_.end(), effect);
    if (found != queue_.end()) queue_.erase(found);
}

void QXEffectManager::beginGetPrize(float x, float y) { prizes_ = Prizes{{x, y}, {}}; }

void QXEffectManager::addGetPrize(const std::string& text) {
    if (prizes_) prizes_->lines.push_back(text);
}

void QXEffectManager::addGetPrizeItem(const std::string& name, int count) {
    addGetPrize(gameText("TXT_GET") + name + " x" + amountText(count));
}

void QXEffectManager::addGetPrizeMoney(int amount) {
    addGetPrize(fillText(gameText("TIP_HUODE_TONGQIANG"), {amountText(amount)}));
}

void QXEffectManager::endGetPrize() {
    // Emptied at once, so lines added after the end are dropped until the next begin.
    const std::optional<Prizes> prizes = std::exchange(prizes_, std::nullopt);
    if (!prizes || prizes->lines.empty()) return;
    if (!isShown(EFFECT_LEVEL_UP)) return showPrizes(*prizes);
    // Several lots that end during one level-up become a single list, at the point of the first
    // lot.
    if (!postponed_) postponed_ = Prizes{prizes->at, {}};
    postponed_->lines.insert(postponed_->lines.end(), prizes->lines.begin(), prizes->lines.end());
}

void QXEffectManager::showPrizes(const Prizes& prizes) {
    engine::Scene* scene = engine::director().runningScene();
    if (!scene) return;
    QXVol::playEffect(VOL_WIN_GETSTH);
    // Many begin higher and stand closer together, or the last ones were below the screen.
    const auto count = static_cast<float>(prizes.lines.size());
    const float highest = engine::director().windowSize().height - 2 * lineHeight;
    // With a window 768 high and a point at 484, 3 lines start at 484 and stand 40 apart. 20 lines
    // start at 688 and stand 34.4 apart, which puts the last one at 34.4. The upper bound is at
    // least the lower one, as clamp requires.
    const float first = std::clamp(lineHeight * count, prizes.at.y, std::max(prizes.at.y, highest));
    const float step = std::min(lineHeight, first / count);
    for (size_t i = 0; i < prizes.lines.size(); ++i)
        showLine(scene, prizes.lines[i], {prizes.at.x, first - step * static_cast<float>(i)}, i);
    prizeSeconds_ = secondsBefore(prizes.lines.size() - 1) + appearSeconds + readSeconds + leaveSeconds;
    prizesEnd_ = engine::clock().milliseconds() + static_cast<int64_t>(1000 * prizeSeconds_);
}

float QXEffectManager::secondsOfPrizes() const {
    const float left = static_cast<float>(prizesEnd_ - engine::clock().milliseconds()) / 1000;
    return left > prizeSeconds_ ? 0 : left;  // the clock may have been set back
}
