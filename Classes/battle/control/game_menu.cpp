/*
 * Builds the pause menu as three pages stacked in the middle of the window, of which show leaves
 * one visible. init makes all of them at once, so going between them only changes visibility. The
 * battle's mode and the stages passed decide which items the main page offers. Sound switches take
 * effect when tapped, while a choice of view is only marked until it is confirmed, which then
 * starts the battle anew. Restarting and leaving go through a question first, except where a
 * lesson forbids leaving or handles it itself. Pausing and resuming come from BattlePauseLayer.
 */
#include "Classes/battle/control/game_menu.h"

#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/components/side_veil.h"
#include "Classes/UI/dialog/qx_dialog_tips.h"
#include "Classes/battle/rules/battle.h"
#include "Classes/battle/view/loading_scene.h"
#include "Classes/battle/way_back.h"
#include "Classes/config/qx_config.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "Classes/model/chapters.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/util/front.h"
#include "Classes/util/qx_vol.h"
#include "engine/app/director.h"

using namespace engine;

namespace {

// The views are numbered from here in the order of the choices in addView, so the left one is 1
// and the right one 2.
constexpr int firstPolicy = 1;
constexpr Vec2 leaveAt = {330, 120}, labelBelow = {0, 70};
constexpr float textSize = 20;

// A chapter or stage that cannot be found counts as not passed.
bool isStagePassed(int chapterId, int pointId) {
    const ChapterModel* chapter = ModelMgr::instance()->getChapters()->getChapter(chapterId, false);
    const PointModel* stage = chapter ? chapter->getPointModelByPointID(pointId) : nullptr;
    return stage && stage->isPass();
}

QXButton* addItem(Node* page, const char* picture, const std::string& text, Vec2 at,
                  std::function<void()> tapped) {
    addText(page, text, at - labelBelow, {textSize});
    return addButton(page, {picture, at}, std::move(tapped));
}

// Puts up a question and runs `yes` only if it is answered with ok; any other answer changes
// nothing. The action is moved into the callback, so it outlives this call.
void ask(const char* nameOfText, std::function<void()> yes) {
    constexpr int overTheMenu = 7;
    QXDialogTips* tip = QXDialogTips::popTips(gameText(nameOfText), TipKind::question);
    tip->setZ(overTheMenu);
    tip->setCloseCallBack([yes = std::move(yes)](bool ok) {
        if (ok) yes();
    });
}

// Beginners are kept in their first battles.
bool mayLeave() { return !isMode(PVE_MODE_CHAPTER) || isStagePassed(1, 2); }

}  // namespace

bool GameMenu::init() {
    BattlePauseLayer::init();
    constexpr int tag = 1111;
    setTag(tag);
    addVeil(this);
    const Vec2 middle = windowCentre();
    // Taken by reference, so that the new nodes land in pages_ itself; the add methods below read
    // them from there.
    for (Node*& page : pages_) {
        page = Node::create();
        page->setPosition(middle);
        addChild(page);
    }
    addMain();
    addSettings();
    addView();
    show(mainPage);
    return true;
}

void GameMenu::show(Page shown) {
    for (int page = 0; page < pages; ++page) pages_[page]->setVisible(page == shown);
}

void GameMenu::addMain() {
    const bool isDuel = isMode(PVE_MODE_RTPK),
               isStage = isMode(PVE_MODE_CHAPTER) || isMode(PVE_MODE_WORLD_WAR);
    const char* leave = isDuel                        ? "GMENU_GIVEUP"
                        : isMode(PVE_MODE_WORLD_BOSS) ? "GMENU_QUIT"
                                                      : "GMENU_CHAPTER";
    // Each row carries its own condition, so the row of buttons can be counted and centred before
    // any is made. The actions are copied into the buttons, and the table may go when this method
    // ends.
    const struct {
        const char *picture, *text;
        bool shown;
        std::function<void()> tapped;
    } items[] = {
        {"ui/hud/jixu.png", "GMENU_CONTINUE", !isDuel, [this] { removeFromParent(); }},
        {"ui/hud/chongxinkaishi.png", "GMENU_RESTART", isStage, [this] { askRestart(); }},
        {"ui/hud/xuanguan.png", leave, true, [this] { askQuit(); }},
        {"ui/hud/shezhi.png", "GMENU_SETTING", isStage, [this] { show(settingsPage); }},
        {"ui/hud/shiyeqiehuan.png", "GMENU_VIEW",
         isStage && global().getScreenFixTopHeight(true) >= 1 && isStagePassed(3, 2),
         [this] { show(viewPage); }},
    };
    Node* page = pages_[mainPage];
    addPicture(page, {"ui/hud/beijing.png", {}});
    const int count = static_cast<int>(
        std::count_if(std::begin(items), std::end(items), [](const auto& item) { return item.shown; }));
    // Five items move closer together to fit. A duel has one, at x 0; a world boss battle two, at
    // -80 and 80; a stage four, from -240 to 240, or five, from -260 to 260 at 130 apart.
    const float apart = count > 4 ? 130 : 160;
    float x = -apart * static_cast<float>(count - 1) / 2;
    for (const auto& item : items) {
        // A hidden item is skipped before x moves on, so it leaves no hole in the row.
        if (!item.shown) continue;
        addItem(page, item.picture, gameText(item.text), {x, 0}, item.tapped);
        x += apart;
    }
    addButton(page, {"ui/public/close_small.png", leaveAt}, [this] { removeFromParent(); });
}

void GameMenu::addSettings() {
    struct Switch {
        const char *on, *off, *textOn, *textOff;
        bool (*isOn)();
        void (*set)(bool);
        float x;
    };
    constexpr Switch switches[] = {{"ui/hud/yinyue_on.png", "ui/hud/yinyue_off.png", "GMENU_VOL_MUSIC_ON",
                                    "GMENU_VOL_MUSIC_OFF", QXVol::getMusicOn, QXVol::setMusicOn, -100},
                                   {"ui/hud/yinxiao_on.png", "ui/hud/yinxiao_off.png", "GMENU_VOL_EFFECT_ON",
                                    "GMENU_VOL_EFFECT_OFF", QXVol::getEffectOn, QXVol::setEffectOn, 100}};
    Node* page = pages_[settingsPage];
    addPicture(page, {"ui/hud/beijing.png", {}});
    for (const Switch& one : switches) {
        const Vec2 at = {one.x, 0};
        Label* text = addText(page, {}, at - labelBelow, {textSize});
        // The button's own action has to change its picture, yet the button does not exist while
        // that action is being made. Both lambdas therefore share this slot, which is filled as
        // soon as addButton returns; refresh must not run before that.
        const auto button = std::make_shared<QXButton*>(nullptr);
        const auto refresh = [=] {
            text->setText(gameText(one.isOn() ? one.textOn : one.textOff));
            (*button)->setBackGroudImage(one.isOn() ? one.on : one.off);
        };
        *button = addButton(page, {one.on, at}, [=] {
            // `one` is captured by value, so the action keeps its own copy of the switch after the
            // table is gone.
            one.set(!one.isOn());
            refresh();
        });
        // The button was made with the picture for on and an empty text; this brings both in line
        // with the present setting.
        refresh();
    }
    addButton(page, {"ui/hud/fanhui.png", leaveAt}, [this] { show(mainPage); });
}

void GameMenu::addView() {
    constexpr struct {
        const char *picture, *title, *info;
        float x;
    } choices[] = {{"ui/hud/morenmoshi.png", "GMENU_VIEW_NOBORDER", "GMENU_VIEW_NOBORDERINFO", -140},
                   {"ui/hud/quanditumoshi.png", "GMENU_VIEW_SHOWALL", "GMENU_VIEW_SHOWALLINFO", 140}};
    Node* page = pages_[viewPage];
    addPicture(page, {"ui/hud/beijing2.png", {}});
    int policy = firstPolicy;
    for (const auto& choice : choices) {
        const Vec2 at = {choice.x, 40};
        // Captures the number as it is now; the ++ below does not reach into buttons already made.
        addButton(page, {choice.picture, at}, [this, policy] { setPVEResolutionPolicy(policy); });
        addText(page, gameText(choice.title), at + Vec2{0, 102}, {24});
        addText(page, gameText(choice.info), at - Vec2{0, 104}, {16, {}, 250});
        ++policy;
    }
    addText(page, gameText("GMENU_VIEW_TIPS"), {-80, -160}, {textSize, {241, 173, 10}});
    // Made without a place, which setPVEResolutionPolicy gives it at the end of this method. That
    // call needs check_, so it has to stay after this line.
    check_ = addPicture(page, {"ui/hud/gou.png", {}, noTag, 1});
    addButton(page, {"ui/public/queren.png", {230, -160}}, [this] { applyView(); });
    addButton(page, {"ui/hud/fanhui.png", {330, 180}}, [this] { show(mainPage); });
    setPVEResolutionPolicy(global().getPVEResolutionPolicy());
}

// Marks the choice and remembers it in policy_, but stores nothing in the global settings;
// applyView does that. The mark sits 90 right of and 60 below the chosen picture: -140 + 90 = -50,
// 140 + 90 = 230, and 40 - 60 = -20.
void GameMenu::setPVEResolutionPolicy(int policy) {
    policy_ = policy;
    check_->setPosition({policy == firstPolicy ? -50.0f : 230.0f, -20});
}

void GameMenu::applyView() {
    // Confirming the view already in use just closes the menu, and the battle is not lost to a
    // restart.
    if (policy_ != global().getPVEResolutionPolicy()) {
        global().setPVEResolutionPolicy(policy_);
        restart();
    }
    removeFromParent();
}

void GameMenu::restart() {
    director().replaceScene(LoadingScene::create());
    QXVol::stopAllEffects();
}

void GameMenu::askRestart() { ask("PVE_QUIT_TIP", restart); }

void GameMenu::askQuit() {
    constexpr char longStage[] = "point3_run_time_600";
    if (isMode(PVE_MODE_RTPK)) {
        ask("PVE_RTPKQUIT_TIP", [] {
            // Looked up when the answer comes, not when the question is put: the duel may have
            // ended in between.
            if (Battle* battle = Battle::running()) battle->gameOver(false, false);
        });
        return;
    }
    // True only in chapter 1, stage 3, while that stage is not yet passed and the guide is
    // switched on.
    const bool isTutorial = isMode(PVE_MODE_CHAPTER) && QXConfig::instance()->getGuide2Open() &&
                            !isStagePassed(1, 3) && global().g_chapter_id == 1 && global().g_point_id == 3;
    QX2GuideManager& tutorial = *QX2GuideManager::getInstance();
    // The refusals come first: in chapter mode before stage 2 of chapter 1 is passed, or while the
    // guide waits for longStage. Only then may the lesson's own way out be taken, which tells the
    // guide and goes home without a question.
    if (!mayLeave() || (isTutorial && tutorial.waitsFor(longStage))) {
        QXDialogTips::popTips(gameText("PVE_CANNOTQUIT_TIP"), TipKind::message);
    } else if (isTutorial) {
        tutorial.trigged("click_rect");
        goHome();
    } else {
        ask("PVE_QUIT_TIP", [] {
            QXVol::stopAllEffects();
            leaveFinishedBattle();
        });
    }
}
