/*
 * Plays the victory screen as a chain of steps held in a table, with step_ as the shared place in
 * it. Building the dialog books the win in the local models and makes the progress bar, the button
 * and the card, all hidden until their step; entering the scene starts the chain. A step goes on
 * by calling next() at once, by nextAfter() with a delay, or by leaving it to a tap or the end of
 * an animation section. Experience reported by the servers comes in beside the chain and is handed
 * to the bar, which holds it until its own step.
 */
#include "Classes/battle/control/success_dialog.h"

#include "Classes/UI/card/qx_card.h"
#include "Classes/UI/components/qx_exp_bar.h"
#include "Classes/UI/components/qx_jump_nums_label_ttf.h"
#include "Classes/UI/components/qx_touch_able_sprite.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/components/side_veil.h"
#include "Classes/UI/dialog/qx_dialog_tips.h"
#include "Classes/UI/effects/qx_effect_manager.h"
#include "Classes/battle/control/prizes.h"
#include "Classes/battle/view/loading_scene.h"
#include "Classes/battle/way_back.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "Classes/model/chapter_ids.h"
#include "Classes/model/chapters.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/message_table.h"
#include "Classes/script/qx_game_script.h"
#include "Classes/util/fault.h"
#include "Classes/util/qx_vol.h"
#include "engine/action/actions.h"
#include "engine/app/director.h"
#include "engine/base/notices.h"
#include "engine/io/settings.h"

using namespace engine;

namespace {

// The third star's sound thus comes 0.48 seconds after the first.
constexpr float smash = 0.24f;                         // from star to star
constexpr Vec2 bannerAt = {7, 193}, okAt = {0, -230};  // from the middle
constexpr Vec2 barAt = {352, 398}, levelAt = {352, 435}, expAt = {652, 435}, coinsAt = {652, 340};
constexpr Vec2 goalAt = {280, 450}, tapAt = {512, 155}, cardAt = {770, 380};
constexpr char cardBack[] = "ui/gameover/ui_card.jpg";
// Handed to onSectionEnd to tell the animations apart; lightId and raysId also serve as child tags
// there.
enum AnimationId { bannerId, lightId = 2, raysId };
constexpr float besideCard = 95;  // the rest moves aside for it
constexpr float goalHeight = 60, goalRoom = 560, prizeWidth = 100, prizesAt = 264;
constexpr Colour gold = {255, 233, 62};

}  // namespace

// 50 of 200 points give 25 percent. Without a next goal (0) the percentage is 0, which avoids
// dividing by zero.
PlayerProgress PlayerProgress::now() {
    const int all = attribute(ACTOR_PROP_EXP_NEXT);
    const auto exp = static_cast<float>(attribute(ACTOR_PROP_EXP));
    return {attribute(ACTOR_PROP_LEVEL), all > 0 ? 100 * exp / static_cast<float>(all) : 0};
}

// Those without an end of their own go on by a tap or an animation.
const SuccessDialog::Step SuccessDialog::steps[] = {&SuccessDialog::showBanner, &SuccessDialog::showStars,
                                                    &SuccessDialog::showGoals,  &SuccessDialog::awaitTap,
                                                    &SuccessDialog::clearGoals, &SuccessDialog::countExp,
                                                    &SuccessDialog::countCoins, &SuccessDialog::showPrizes,
                                                    &SuccessDialog::showCard,   &SuccessDialog::finish};
// Both are compared with step_, which already points past the running step: 4 means that awaitTap
// has run, 5 is the place of countExp. Whoever adds or moves a step in the table must adjust them.
constexpr size_t untilTap = 4, beforeExp = 5;

// The order matters: recordWin needs result_, addProgress compares with known_, and isCard needs
// owned_. shown_ is the level on the screen, known_ what the bar has been told, and both begin
// with the progress from before the fight.
bool SuccessDialog::init(const PVEResultData& result, const PlayerProgress& before) {
    QXBlockTouchLayer::init();
    result_ = result;
    shown_ = known_ = before;
    const bool campaign = isMode(PVE_MODE_CHAPTER);
    owned_ = campaign && result.full;
    if (campaign || isMode(PVE_MODE_WORLD_WAR)) recordWin();
    const Vec2 middle = windowCentre();
    addVeil(this);
    addPicture(this, {"ui/gameover/shenglibeijing.png", middle});
    addProgress();
    ok_ = addButton(this, {"ui/gameover/queding.png", middle + okAt}, [this] { leave(); });
    ok_->setVisible(false);
    // The first prize that yields a card takes the place of card_; showPrizes leaves cards out of
    // its row of icons.
    for (const PrizeGoodsInfo& prize : result_.prizes)
        if (!card_ && isCard(prize, owned_)) card_ = QXCard::createModelCard(modelOfPrize(prize, owned_));
    if (card_) {
        card_->setVisible(false);
        addChild(card_, 2);
    }
    return true;
}

// What the servers will say at the next login is shown at once.
void SuccessDialog::recordWin() const {
    ChapterModel* chapter = models().getChapters()->getChapter(global().g_chapter_id, false);
    PointModel* stage = chapter ? chapter->getPointModelByPointID(global().g_point_id) : nullptr;
    if (!stage) {
        REPORT_FAULT("a victory on no stage");
        return;
    }
    // Stands before the early return below, so a repeated win without more stars is counted too.
    stage->countFight();
    const int next = chapter->getChapterID() + 1;
    // Compares the stage's number with how many there are, so numbers are taken to run from 1: in
    // a chapter of 10 stages this is true for stage 10.
    const bool isLast = stage->pointId >= static_cast<int>(chapter->getPoints().size());
    // Asked before the new stars are written below, so isPass does not yet see them. The next
    // chapter must exist to be announced as open.
    if (isMode(PVE_MODE_CHAPTER) && !stage->isPass() && isLast &&
        models().getChapters()->getChapter(next, false)) {
        settings().setInteger(stage->chapterId > campaignChapters.last ? "OPENCHAPTER1" : "OPENCHAPTER0",
                              next);
        settings().flush();
    }
    // Keeps the index inside the list of difficulties, whatever the global number holds: -1
    // becomes 0.
    const size_t difficulty =
        static_cast<size_t>(std::clamp(global().g_level_id, 0, PointModel::mostDifficulties - 1));
    // A reference into the model, so the assignment below changes the stage itself. The best
    // result stays: two stars after three change nothing and post no notice.
    int& stars = stage->difficulties[difficulty].stars;
    if (stars >= result_.stars) return;
    stars = result_.stars;
    notices().post("NOTIFY_LIMIT_UPDATE");
}

// Everything hangs on progress_, so that countExp can show and shift it as one piece.
void SuccessDialog::addProgress() {
    constexpr float levelUpPause = 1;
    progress_ = Node::create();
    progress_->setVisible(false);
    addChild(progress_);
    addPicture(progress_, {"ui/gameover/exp.png", barAt + Vec2{-38, 10}});
    addPicture(progress_, {"ui/gameover/coins.png", {barAt.x - 38, coinsAt.y}});
    level_ = addLeftText(progress_, {}, levelAt, {24});
    level_->setText(levelText(shown_.level));
    addText(progress_, gameText("UI_0044"), {(levelAt.x + expAt.x) / 2, levelAt.y}, look::quiet);
    addLeftText(progress_, gameText("COIN"), {levelAt.x, coinsAt.y}, {24});
    bar_ = addExpBar(progress_, barAt);
    bar_->setPercentage(shown_.percent);
    bar_->setlvlupDelayTime(levelUpPause);
    // The label climbs level by level with the bar: from 7 with two levels gained it reads 8, then
    // 9.
    bar_->setLvlUpCallBack([this] { level_->setText(levelText(++shown_.level)); });
    // Catches a gain that arrived before onEnter began to listen. It has to come last, as gain()
    // does nothing without bar_.
    gain();
}

// What has come since the last look. It plays once the bar is seen.
void SuccessDialog::gain() {
    // From level 7 at 80 percent to level 8 at 10 percent the bar gets one level and a target of
    // 10. The same progress again adds nothing, so an update about other properties passes without
    // effect.
    const PlayerProgress now = PlayerProgress::now();
    const int levels = std::max(now.level - known_.level, 0);
    if (!bar_ || (levels == 0 && now.percent == known_.percent)) return;
    known_ = now;
    // step_ goes beyond 5 when next() starts countExp. Gains from before are passed with false and
    // wait for startRunAction there.
    bar_->addExpData(QXExpData::create(now.percent, levels), step_ > beforeExp);
}

// Listening begins before the first step, so no update is missed while the steps play. The
// observer holds this dialog, which is why onLeave must take it off again.
void SuccessDialog::onEnter() {
    QXBlockTouchLayer::onEnter();
    effects().setReceiveEffectType(EFFECT_ALL);
    notices().observe(this, describe(MessageId::ObjectPropUpdate), [this](const Payload&) { gain(); });
    QXVol::playEffect(VOL_WIN);
    next();
}

void SuccessDialog::onLeave() {
    notices().ignoreAll(this);
    QXBlockTouchLayer::onLeave();
}

// step_ has gone up before the step's body runs. A step may therefore set it to jump ahead, as
// showGoals does, or call next() itself. Past the last step nothing happens.
void SuccessDialog::next() {
    if (step_ < std::size(steps)) (this->*steps[step_++])();
}

// A step must arrange for one continuation at most; two would run later steps early and on top of
// each other.
void SuccessDialog::nextAfter(float seconds) {
    runAction(sequence({delay(seconds), call([this] { next(); })}));
}

// A tap counts while awaitTap waits. The first one moves step_ to 5, so a second tap cannot skip
// anything.
bool SuccessDialog::touchBegan(Touch*) {
    if (step_ == untilTap) next();
    return true;
}

// The end of section "js" comes back through onSectionEnd, which goes on. If the file or the
// section cannot be had, the step goes on by itself, or the dialog would stay without its button.
void SuccessDialog::showBanner() {
    banner_ = Animation::create("ui/gameover/game_win/game_win.sam", bannerId, this);
    if (!banner_) return next();
    banner_->setPosition(windowCentre() + bannerAt);
    addChild(banner_, 2);
    if (!banner_->playSection("js")) next();
}

// The section is named after the stars, such as "3x", and its end goes on in the same way as the
// banner's. The sounds run on timers of their own beside it.
void SuccessDialog::showStars() {
    for (int i = 0; i < result_.stars; ++i)
        runAction(sequence(
            {delay(smash * static_cast<float>(i)), call([] { QXVol::playEffect(VOL_WIN_GETSTH); })}));
    if (!banner_ || !banner_->playSection(std::to_string(result_.stars) + "x")) next();
}

void SuccessDialog::showGoals() {
    constexpr float between = 0.5f, rest = 1.5f, atOnce = 0.04f;
    Battle* battle = Battle::running();
    if (!result_.full || !battle) {
        // Without goals to show, the tap and the clearing are skipped too: the next step to run is
        // countExp.
        step_ = beforeExp;
        return nextAfter(atOnce);
    }
    goals_ = Node::create();
    addChild(goals_);
    const std::array<std::string, 3> texts = battle->script().getStarDescript();
    for (size_t i = 0; i < texts.size(); ++i) {
        if (texts[i].empty()) continue;
        // The row follows the goal's index, so an empty text leaves its row free. The rows lie at
        // 390, 330 and 270.
        const auto row = static_cast<float>(i + 1);
        const Vec2 at = goalAt - Vec2{0, goalHeight * row};
        Label* text = addText(goals_, texts[i], at, {25});
        text->setAnchor({});
        shrinkToFit(text, goalRoom);
        const char* mark = battle->starFlags()[i] ? "ui/gameover/gou.png" : "ui/gameover/cha.png";
        Sprite* sign = addPicture(goals_, {mark, at + Vec2{-40, 16}});
        sign->setVisible(false);
        // The marks appear after 0.5, 1 and 1.5 seconds. The last comes as the rest below ends and
        // the tap is asked for.
        sign->runAction(sequence({delay(between * row), show()}));
    }
    nextAfter(rest);
}

// Arranges no continuation: touchBegan alone goes on from here. tap_ is kept so that clearGoals
// can remove it.
void SuccessDialog::awaitTap() {
    constexpr float blink = 0.5f;
    tap_ = addPicture(this, {"ui/gameover/dianjijx.png", tapAt});
    tap_->setOpacity(0);
    tap_->runAction(repeatForever(sequence({fadeIn(blink), delay(blink), fadeOut(blink), delay(blink)})));
}

void SuccessDialog::clearGoals() {
    constexpr float slide = 0.5f;
    if (tap_) tap_->removeFromParent();
    tap_ = nullptr;
    if (!goals_) return next();
    // Far enough for the widest goal: one that reaches from 280 to 840 ends between -720 and -160.
    goals_->runAction(moveTo(slide, {-1000, 0}));
    nextAfter(slide);
}

// With an anchor of 1 the right edge stays where it is and the number grows to the left as it
// gains digits.
void SuccessDialog::addCount(int amount, Vec2 at, float anchor) {
    auto* count = QXJumpNumsLabelTTF::create("+0", {"serif", 28, {}});
    count->setAnchor({anchor, 0.5f});
    count->setColour(gold);
    count->setPosition(at);
    progress_->addChild(count, 1);
    count->startShowing("+", 0, amount, 1);
}

void SuccessDialog::countExp() {
    // showPrizes reads this shift back to centre its icons under the bar.
    if (card_) progress_->setPosition({-besideCard, 0});
    progress_->setVisible(true);
    effects().openEffect(EFFECT_ALL);
    effects().play();
    addCount(result_.exp, expAt, 1);
    // Sets going what gain() has handed over so far.
    if (bar_) bar_->startRunAction();
    QXVol::playEffect(VOL_WIN_EXP);
    nextAfter(1);
}

void SuccessDialog::countCoins() {
    addCount(result_.money, coinsAt, 1);
    QXVol::playEffect(VOL_WIN_COIN);
    nextAfter(1);
}

void SuccessDialog::showPrizes() {
    constexpr float first = 0.1f, between = 0.5f, fall = 0.2f, high = 5;
    std::vector<Node*> icons;
    // Cards and prizes without an icon are dropped first, so the spacing and the waiting time
    // count real icons.
    for (const PrizeGoodsInfo& prize : result_.prizes)
        if (Node* icon = isCard(prize, owned_) ? nullptr : prizeIcon(prize, owned_)) icons.push_back(icon);
    const float middle = windowCentre().x + progress_->position().x;
    for (size_t i = 0; i < icons.size(); ++i) {
        // Centres the row: three icons get -1, 0 and 1, two get -0.5 and 0.5, which is 50 to
        // either side. With no icons the loop does not run, so the subtraction cannot wrap around.
        const float place = static_cast<float>(i) - static_cast<float>(icons.size() - 1) / 2;
        Node* icon = icons[i];
        icon->setPosition({middle + prizeWidth * place, prizesAt});
        icon->setVisible(false);
        icon->setScale(high);
        icon->runAction(sequence({delay(first + between * static_cast<float>(i)), show(), scaleTo(fall, 1),
                                  call([] { QXVol::playEffect(VOL_WIN_GETSTH); })}));
        addChild(icon);
    }
    // Three icons take 1.5 seconds; the last appears at 1.1 and has landed at 1.3. Without icons
    // there is no wait.
    nextAfter(between * static_cast<float>(icons.size()));
}

// The tip about energy does not hold up the chain; the card is shown at the same time.
void SuccessDialog::showCard() {
    constexpr int tellEnergyFrom = 3, tipZ = 14;
    if (result_.energy > 0 && models().getChapters()->isPointPass(tellEnergyFrom)) {
        QXDialogTips* tip = QXDialogTips::popTips(
            gameText("TXT_GETAP") + " x" + std::to_string(result_.energy), TipKind::message);
        tip->setZ(tipZ);
        addPicture(tip, {"ui/public/tili.png", {640, 407}});
    }
    if (!card_) return next();
    // The back is loaded here just to be measured. The card is stretched to its size, each
    // direction for itself, so that the two match when one turns into the other.
    const Size room = Sprite::create(cardBack)->contentSize(), card = card_->contentSize();
    card_->setAnchor({0.5f, 0.5f});
    card_->setPosition(cardAt);
    card_->setScale(room.width / card.width, room.height / card.height);
    QXVol::playEffect(VOL_WIN_GETSTH);
    constexpr int great = 4;
    // Cards of four stars and more come with the light; if its animations cannot be had, they turn
    // like the others. Both ways make the card visible and call next().
    if (card_->getStar() < great || !showGlory()) turnCard();
}

// The card's back falls down, and turns.
void SuccessDialog::turnCard() {
    constexpr float fall = 0.2f, rest = 0.5f, turn = 0.5f, high = 5;
    Sprite* back = addPicture(this, {cardBack, cardAt, noTag, 1});
    back->setScale(high);
    back->runAction(sequence({scaleTo(fall, 1), delay(rest), scaleTo(turn, 0, 1), call([this] {
                                  // The scale set by showCard is kept before the width becomes 0,
                                  // since the card must widen back to it.
                                  const Vec2 whole = {card_->scaleX(), card_->scaleY()};
                                  card_->setScaleX(0);
                                  card_->setVisible(true);
                                  card_->runAction(scaleTo(turn, whole.x, whole.y));
                                  // Waits for the card to open fully, so that the button does not
                                  // come before it.
                                  nextAfter(turn);
                              }),
                              removeSelf()}));
}

// Great generals come out of the light.
bool SuccessDialog::showGlory() {
    constexpr int folder = 111;
    const std::string file = QXResouce_GetResoucePath(folder) + "getnicecard.anim";
    // The light alone reports to this dialog, so its section "1" decides when the card appears.
    Animation *light = Animation::create(file, lightId, this), *rays = Animation::create(file);
    // Checked before anything is added, so that turnCard can take over with nothing left on the
    // screen.
    if (!light || !rays || !light->playSection("1")) return false;
    for (Animation* glory : {light, rays}) glory->setPosition(cardAt);
    // The rays lie behind the card, which has been added at 2, and the light in front of it.
    addChild(rays, 1, raysId);
    addChild(light, 3, lightId);
    return true;
}

void SuccessDialog::onSectionEnd(int id, const std::string& section) {
    if (id == bannerId) return next();
    // The light's repeating section may end as well; going on then would run a step too many.
    if (section != "1") return;
    card_->setVisible(true);
    for (const auto& [tag, glory] : {std::pair{lightId, "2"}, {raysId, "3"}}) {
        auto* shown = dynamic_cast<Animation*>(childByTag(tag));
        if (!shown) continue;  // a script has taken it off
        shown->setRepeating(true);
        shown->playSection(glory);
    }
    next();
}

// The button becomes visible here, so the dialog cannot be left by it before the chain has ended.
void SuccessDialog::finish() {
    if (guideManager().waitsFor("game_win_anim_finish")) guideManager().trigged("game_win_anim_finish");
    ok_->setVisible(true);
}

// The first stages of all lead from one to the next.
void SuccessDialog::leave() {
    constexpr int leadingOn = 2;
    // Comes first, so that a second press cannot leave twice.
    ok_->setEnabled(false);
    if (!isMode(PVE_MODE_CHAPTER) || !guideManager().waitsFor("game_win_button"))
        return leaveFinishedBattle();
    // Taken before the guide is told, so the choice rests on how things stood when the button was
    // pressed.
    const bool firstTutorialLeads = global().gGuide;
    guideManager().trigged("game_win_button");
    if (firstTutorialLeads) return;
    // Stages 1 and 2 of the first chapter lead on to 2 and 3; from the third on the way goes back
    // as usual.
    if (global().g_chapter_id != 1 || global().g_point_id > leadingOn) return leaveFinishedBattle();
    ++global().g_point_id;
    // The model of the stage just won must not stay current once the number has moved on.
    global().setCurPointModel(nullptr);
    director().replaceScene(LoadingScene::create());
}
