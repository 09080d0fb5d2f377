/*
 * Lays out the edge of the battle screen and runs its buttons, clock, banners and resource
 * figures. init ties the layer to the field and the hands and builds the parts in a fixed order,
 * because later steps reach into nodes made by earlier ones. From then on update starts the intro
 * once and counts idle time, resource notices rewrite the figures and the skill buttons, and taps
 * on the buttons pass through pressed. Menus and information layers are added to the parent, not
 * to this layer.
 */
#include "Classes/battle/control/qx_hud.h"

#include <cstdio>

#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/dialog/qx_dialog_tips.h"
#include "Classes/UI/effects/qx_effect_manager.h"
#include "Classes/battle/control/build_dlg.h"
#include "Classes/battle/control/game_menu.h"
#include "Classes/battle/control/qx_skill_button.h"
#include "Classes/battle/view/game_layer.h"
#include "Classes/battle/view/store_colours.h"
#include "Classes/config/client_config.h"
#include "Classes/config/qx_config.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "Classes/model/chapters.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/qx_player.h"
#include "Classes/model/qx_soldier_data_config.h"
#include "Classes/model/vip.h"
#include "engine/action/actions.h"
#include "engine/app/director.h"
#include "engine/base/notices.h"
#include "engine/base/scheduler.h"
#include "engine/script/script_engine.h"

using namespace engine;

namespace {

// Serves both as the quick time scale and as the threshold that tells whether the quick speed is
// on.
constexpr float fast = 1.6f;
// Places within the parent: the menu lies above the information layers.
constexpr int menuZ = 6, infoZ = 1;

// Where nothing of the picture is cut off.
float top() {
    return director().windowSize().height - static_cast<float>(global().getScreenFixTopHeight(false));
}
float right() { return director().windowSize().width; }
float bottom() { return static_cast<float>(global().getScreenFixBottomHeight(false)); }

bool isPassed(int stage) { return models().getChapters()->isPointPass(stage); }

const char* speedPicture() {
    return global().getConfigGameSpeed() >= fast ? "ui/hud/shuangbei.png" : "ui/hud/danbei.png";
}

// 120 with a rate of 5 becomes "120 (+5)".
std::string withRate(int current, int rate) {
    return std::to_string(current) + " (+" + std::to_string(rate) + ")";
}

}  // namespace

QXHUD::QXHUD() = default;
// Takes back the pointer that init gave the field. The reference in field_ keeps the field alive
// until after this call.
QXHUD::~QXHUD() { field_->setQXHud(nullptr); }

Battle& QXHUD::battle() const { return field_->battle(); }

// The order matters. battle() goes through field_, so that is set first, and addSkills already
// compares its buttons with hands_. readSkipCondition shows a button from addButtons and shifts
// the panel from addSkills, showResources writes into the labels, and newSoldiers at the end needs
// its button too.
bool QXHUD::init(GameLayer& field, BattleHands& hands) {
    field_ = &field;
    hands_ = &hands;
    field_->setQXHud(this);
    hands_->setWatcher(this);
    result_.begin(battle());
    addTexts();
    addChart();
    addButtons();
    addSkills();
    readSkipCondition();
    showResources();
    // They came while the stage was made.
    for (const auto& squad : battle().squads())
        if (SoldierModel* soldier = models().getSoldierModelMgr()->getSoldierModel(squad->getSoldierId());
            soldier && squad->type() < soldierSeries && !soldier->getHasShow())
            newSoldiers(*soldier);
    return true;
}

// ---- Lay-out

void QXHUD::addTexts() {
    constexpr float widestName = 215;
    addPicture(this, {"ui/hud/left_up.png", {0, top()}})->setAnchor({0, 1});
    Sprite* shade = addPicture(this, {"ui/hud/zhezhao_down.png", {0, bottom()}});
    shade->setAnchor({});
    // Stretches the shade over the whole window: a picture 256 wide in a window of 1024 is scaled
    // by 4. The lower bound of 1 avoids a division by zero for a picture without width.
    shade->setScaleX(right() / std::max(shade->contentSize().width, 1.0f));

    // Heights are given downwards from the top edge, so 24 means top() - 24.
    const auto addLeft = [this](const std::string& text, Vec2 fromTop, float size, Colour colour) {
        return addLeftText(this, text, {fromTop.x, top() - fromTop.y}, {size, colour});
    };
    const PointModel* stage = global().getCurPointModel();
    // Without a current stage the name stays blank after the colon.
    Label* name =
        addLeft(gameText("TXT_STAGE") + ": " + (stage ? stage->name : ""), {10, 24}, 20, foodColour);
    shrinkToFit(name, widestName);
    constexpr struct {
        const char *picture, *name;
        float x;
    } icons[] = {{"ui/hud/food.png", "TXT_FOOD", 257},
                 {"ui/hud/mana.png", "TXT_MANA", 412},
                 {"ui/hud/troops.png", "TXT_SUPPLIES", 572}};
    for (const auto& icon : icons) {
        addPicture(this, {icon.picture, {icon.x, top() - 25}});
        // Each name starts 21 to the right of its icon's centre: for food 257 + 21 = 278, in line
        // with the figure below.
        addLeft(gameText(icon.name), {icon.x + 21, 45}, 15, look::cream);
    }
    food_ = addLeft({}, {278, 21}, 26, foodColour);
    mana_ = addLeft({}, {433, 21}, 26, manaColour);
    troops_ = addLeft({}, {592, 21}, 26, troopsColour);

    // A battle without a limit gets neither clock nor animation; setTimeString relies on time_
    // being null then.
    if (battle().getTimeLimit() > 0) {
        lastMinutes_ = Animation::create(sharedFile(effectsGroup, "effect/tip_time/timetip.sam"));
        if (lastMinutes_) {
            lastMinutes_->setAnchor({0, 0.5f});
            lastMinutes_->setPosition({0, top() - 45});
            lastMinutes_->setVisible(false);
            addChild(lastMinutes_);
        }
        time_ = addLeft({}, {10, 45}, 20, foodColour);
        // Comes after both nodes are made, since a limit below 180 seconds turns the clock red and
        // starts the animation right here.
        setTimeString(battle().getTimeLimit());
    }
    recruitHint_ = addPicture(this, {"ui/hud/zhaomutishi.png", {620, top() - 90}});
    recruitHint_->setVisible(false);
    // The hint bobs by 10 all the time, even while hidden; setHumanString alone decides whether it
    // is seen.
    recruitHint_->runAction(repeatForever(sequence({moveBy(1, {0, 10}), moveBy(1, {0, -10})})));
}

// Who is good against whom.
void QXHUD::addChart() {
    constexpr int swordsmen = 1, spearmen = 3, riders = 9;
    constexpr float size = 0.7f, apart = 50;
    Vec2 at = {100, top() - 98};
    // Every picture moves `at` on by 25, so the icons stand at 100, 150, 200 and 250 with the
    // signs between them at 125, 175 and 225. The name below sits at 175, the middle of the row.
    const auto add = [&](const std::string& picture, float scale) {
        addPicture(this, {picture.c_str(), at})->setScale(scale);
        at.x += apart / 2;
    };
    // The swordsmen come again at the end to close the circle.
    for (const int soldier : {swordsmen, spearmen, riders, swordsmen}) {
        // Leaves out the sign before the first icon, which alone stands at 100.
        if (at.x > 100) add("ui/hud/beats.png", 1);
        add(QXSoldierDataConfig::getCIconFile(soldier, QXSoldierDataConfig::green), size);
    }
    Node* name = createBand(gameText("TXT_BEATS"), {14, look::cream});
    name->setPosition({175, top() - 125});
    addChild(name);
}

void QXHUD::addButtons() {
    const struct {
        const char* picture;
        Vec2 at;
        int tag;
        bool shown;
    } places[] = {
        {"ui/hud/zanting.png", {right() - 50, top() - 35}, pauseTag, true},
        {"ui/hud/info.png", {40, top() - 98}, infoTag, true},
        {speedPicture(), {right() - 150, top() - 35}, speedTag, true},
        {"ui/hud/bangzhu.png", {right() - 250, top() - 35}, helpTag, true},
        {"ui/hud/yjgg.png", {right() - 60, bottom() + 40}, skipTag, false},
        {"ui/hud/clickhere_76x97.png", {50, top() - 220}, soldiersTag, false},
    };
    for (const auto& place : places) {
        // The tag is copied into the callback, because `place` is gone by the time the button is
        // pressed.
        buttons_[place.tag] =
            addButton(this, {place.picture, place.at, place.tag}, [this, tag = place.tag] { pressed(tag); });
        setShown(place.tag, place.shown);
    }
    QX2GuideManager::getInstance()->setMenuButtonPos(buttons_[pauseTag]);
    QX2GuideManager::getInstance()->setWinInfoButtonPos(buttons_[infoTag]);
    // Beginners have little to decide.
    const bool isFirst = !isPassed(1) || !isPassed(2);
    // Holds until both of the first two stages are passed. timeLeft may bring the button back
    // during the battle, when the guide waits for it.
    if (QXConfig::instance()->getGuide2Open() && isFirst) setShown(pauseTag, false);
    // Goals and help belong to the chapters; other modes lose both buttons, and PVE_MODE_RTPK
    // loses the speed button as well.
    if (!isMode(PVE_MODE_CHAPTER)) {
        setShown(infoTag, false);
        setShown(helpTag, false);
        if (isMode(PVE_MODE_RTPK)) setShown(speedTag, false);
    } else if (global().g_chapterMode == CHAPTER_MODE_NORMAL && global().g_chapter_id == 1) {
        setShown(speedTag, false);
        setShown(helpTag, false);
    }
}

// Sight and touch change together, so that a hidden button takes no taps. The tag must be one from
// addButtons: for another, the map would make a null entry and the call would go through it.
void QXHUD::setShown(int tag, bool shown) {
    buttons_[tag]->setVisible(shown);
    buttons_[tag]->setEnabled(shown);
}

void QXHUD::readSkipCondition() {
    constexpr int row = 18;
    if (!isMode(PVE_MODE_CHAPTER) || !runClientConfig(row)) return;
    // Five answers are read: whether skipping is offered at all, the VIP level it takes, the first
    // stage that has it, the text for a level too low, and the question to confirm. If the third
    // is 10, stage 9 gets no button.
    const ScriptResult answer = scripts().call("GetPVEStageVIPSkipCondition", {}, 5);
    if (!answer[0].truth() || global().g_chapter_id < answer[2].integer()) return;
    skip_ = {answer[1].integer(), answer[3].text(), answer[4].text()};
    setShown(skipTag, true);
    // Makes room for the skip button in the same corner.
    skillPanel_->setPosition(skillPanel_->position() - Vec2{100, 0});
}

// ---- Life

void QXHUD::onEnter() {
    Layer::onEnter();
    // onLeave opens the effects again, so the two calls must stay a pair.
    effects().closeEffect();
    notices().observe(this, "NOTIFY_PLAYER_RES", [this](const Payload&) { showResources(); });
    scheduleUpdate();
}

void QXHUD::onLeave() {
    // The observer holds a bare `this`, so it must not outlive the layer's stay in the scene.
    notices().ignoreAll(this);
    effects().openEffect(EFFECT_ALL);
    result_.end();
    Layer::onLeave();
}

void QXHUD::update(float seconds) {
    // The flag is touched only once the state is BATTLE_INTRO, and set by that same test. Later
    // frames in that state, while the orders are still open, therefore do not show them again.
    if (battle().getGameState() == BATTLE_INTRO && !std::exchange(introduced_, true)) showIntro();
    // A paused battle adds nothing to the idle time.
    if (battle().getGameState() == BATTLE_RUNNING && !battle().isPaused()) idleFor(seconds);
}

// The orders come first, and hold the battle until they are read.
void QXHUD::showIntro() {
    const bool hasOrders = isMode(PVE_MODE_CHAPTER)
                               ? global().g_chapter_id != 1
                               : isMode(PVE_MODE_WORLD_WAR) || isMode(PVE_MODE_GUILD_DUNGEON);
    // Holds the battle by reference, as the call may come only when the orders are closed.
    const auto begin = [battle = Ref<Battle>(&battle())] { battle->switchStage(BATTLE_INTRO); };
    // Without orders the battle goes on at once. That is so in the first chapter stage and in
    // modes other than the chapters, the world war and the guild dungeon.
    if (!hasOrders) return begin();
    auto* orders = GameWinInfoLayer::create(battle().getWinDescript(), battle().getLoseDescript());
    orders->onClosed(begin);
    parent()->addChild(orders, infoZ);
}

// Whoever is away finds his battle as he left it.
void QXHUD::idleFor(float seconds) {
    constexpr float longest = 60;
    constexpr int firstFreeStage = 3;
    // Dividing by the time scale takes the quick speed out of the count: 1.6 scaled seconds weigh
    // as much as 1 at normal speed. Touching the field, a button or a skill sets the count back to
    // 0.
    idle_ += seconds * Battle::stepTime / Battle::tick / scheduler().timeScale();
    if (idle_ < longest || isMode(PVE_MODE_WORLD_BOSS) || isMode(PVE_MODE_RTPK) || !isPassed(firstFreeStage))
        return;
    // Cleared before pausing, or the next running frame would open the menu again.
    idle_ = 0;
    pause();
}

// ---- What the player has

void QXHUD::showResources() {
    const QXPlayer& player = global().players[OWNER_PLAYER];
    // For troops the rate's field carries the capacity, which is why they read like 12/20 and not
    // like the other two.
    const QXRes have = player.getResHave(), rate = player.getResRate();
    setGoldString(have.food, rate.food);
    setEnergyString(have.mana, rate.mana);
    setHumanString(have.troops, rate.troops);
    // The mana may have changed, and with it which skills can be paid for.
    refreshSkills();
}

void QXHUD::setGoldString(int current, int rate) { food_->setText(withRate(current, rate)); }
void QXHUD::setEnergyString(int current, int rate) { mana_->setText(withRate(current, rate)); }

void QXHUD::setHumanString(int current, int capacity) {
    troops_->setText(std::to_string(current) + "/" + std::to_string(capacity));
    const bool isNew = isMode(PVE_MODE_CHAPTER) && global().g_chapter_id == 2;
    // Shown only in the second chapter stage, while there is room: 1/2 shows the hint, 2/2 hides
    // it.
    recruitHint_->setVisible(isNew && capacity >= 2 && current < capacity);
}

void QXHUD::setHumanTwinkle() {
    constexpr int twinkles = 1;
    // A call during a running twinkle is dropped, so that two do not mix. One lasts 5 times 0.4,
    // or 2 seconds, and ends with the figure shown.
    if (troops_->actionByTag(twinkles)) return;
    troops_->runAction(repeat(sequence({hide(), delay(0.2f), show(), delay(0.2f)}), 5))->setTag(twinkles);
}

void QXHUD::setTimeString(int secondsLeft) {
    constexpr int soon = 180, minute = 60;
    constexpr Colour alarm = {255, 96, 80};
    if (!time_) return;
    char text[16];
    // 185 seconds become ": 03:05".
    std::snprintf(text, sizeof text, ": %02d:%02d", secondsLeft / minute, secondsLeft % minute);
    time_->setText(gameText("TXT_TIME") + text);
    // The colour doubles as the mark that the alarm was raised, so the animation is started once.
    // At 180 seconds the clock is still calm, at 179 it turns.
    if (secondsLeft >= soon || time_->colour() == alarm) return;
    time_->setColour(alarm);
    if (!lastMinutes_) return;
    lastMinutes_->setVisible(true);
    lastMinutes_->setRepeating(true);
    lastMinutes_->playSection("xiaoshijian");
}

void QXHUD::showNotice(const std::string& text) {
    constexpr float ease = 5;
    const Size window = director().windowSize();
    const float height = 0.7f * window.height;
    Sprite* banner = addPicture(this, {"ui/hud/ui_gametip.png", {window.width + 350, height}, noTag, 1});
    Label* words = addLeftText(banner, text, {120, 50}, {28});
    shrinkToFit(words, 480);
    // The banner comes in from beyond the right edge, overshoots the middle by 50, settles, waits
    // 0.9 seconds, leaves to the left and removes itself.
    banner->runAction(sequence({easeOut(moveTo(0.3f, {window.width / 2 - 50, height}), ease),
                                moveTo(0.1f, {window.width / 2, height}), delay(0.9f),
                                easeIn(moveTo(0.3f, {-350, height}), ease), removeSelf()}));
}

void QXHUD::setMenuEnable(bool enabled) {
    // Hidden buttons stay disabled even when the menu is enabled, so this cannot undo a
    // setShown(tag, false).
    for (const int tag : {pauseTag, infoTag}) buttons_[tag]->setEnabled(enabled && buttons_[tag]->visible());
}

// ---- Buttons

void QXHUD::pressed(int tag) {
    // Counts as activity even if the tap is then ignored.
    idle_ = 0;
    // The battle would begin under what is opened now.
    if (battle().getGameState() < BATTLE_RUNNING) return;
    switch (tag) {
        case pauseTag:
            // A PVE_MODE_RTPK battle gets no pause menu, only the question whether to give up.
            return isMode(PVE_MODE_RTPK) ? askToGiveUp() : pause();
        case infoTag:
            return showGoals();
        case speedTag:
            return switchSpeed();
        case helpTag:
            parent()->addChild(GameHelpLayer::create(), infoZ);
            return;
        case skipTag:
            return askToSkip();
        case soldiersTag:
            return showNewSoldiers();
    }
}

void QXHUD::pause() { parent()->addChild(GameMenu::create(), menuZ); }

void QXHUD::askToGiveUp() {
    QXDialogTips::popTips(gameText("PVE_RTPKQUIT_TIP"), TipKind::question)
        ->setCloseCallBack([battle = Ref<Battle>(&battle())](bool ok) {
            if (ok) battle->gameOver(false, false);
        });
}

void QXHUD::showGoals() {
    // Same layer as in showIntro but without a callback, so closing it starts nothing.
    parent()->addChild(GameWinInfoLayer::create(battle().getWinDescript(), battle().getLoseDescript()),
                       infoZ);
}

void QXHUD::switchSpeed() {
    const float speed = scheduler().timeScale() >= fast ? 1 : fast;
    // Stored before the picture is changed, since speedPicture reads the stored speed and not the
    // scheduler's.
    global().setConfigGameSpeed(speed);
    scheduler().setTimeScale(speed);
    buttons_[speedTag]->setBackGroudImage(speedPicture());
}

void QXHUD::askToSkip() {
    // Until readSkipCondition has filled skip_, the level needed is 99.
    if (models().getVIP()->getVipLevel() < skip_.vipLevel) {
        QXDialogTips::popTips(skip_.tooLow);
        return;
    }
    QXDialogTips::popTips(skip_.question, TipKind::question)
        ->setCloseCallBack([battle = Ref<Battle>(&battle())](bool ok) {
            if (ok) battle->gameOver(true, true);
        });
}

void QXHUD::showNewSoldiers() {
    auto* cards = GameSoldierDescriptionLayer::create();
    for (const auto& soldier : newSoldiers_) cards->addSoldierEntity(*soldier);
    parent()->addChild(cards, infoZ);
    // The cards have been handed over; the button stays hidden until newSoldiers brings another.
    newSoldiers_.clear();
    setShown(soldiersTag, false);
}
