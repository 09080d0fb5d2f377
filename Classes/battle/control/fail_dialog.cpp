/*
 * Builds the dialog of a lost battle: the reason, a hint, and a column of buttons that lead on
 * from there. init hangs everything but the veil on one panel, and onEnter drops that panel into
 * the window and plays the losing sound. addShortcuts collects pairs of picture and action, a
 * retry first where there is one, and spreads them down the panel. Their opening waits for the
 * fall to end, so both movements rest on the same fallSeconds. What is offered depends on the
 * battle's mode, the guide's step and the features open to the player.
 */
#include "Classes/battle/control/fail_dialog.h"

#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/components/side_veil.h"
#include "Classes/battle/way_back.h"
#include "Classes/battle/way_in.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "Classes/model/chapter_ids.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/point_model.h"
#include "Classes/util/colours.h"
#include "Classes/util/front.h"
#include "Classes/util/qx_vol.h"
#include "engine/action/actions.h"
#include "engine/app/director.h"

namespace {

struct Shortcut {
    const char* picture;
    Screen screen;
    // Handed to the screen on opening; callGenerals sets 1, the others pass this 0.
    int argument = 0;
};
constexpr Shortcut trainGenerals{"ui/gameover/btn_fail1.png", screens::generalsHouse},
    forgeArms{"ui/gameover/btn_fail2.png", screens::blacksmith},
    callGenerals{"ui/gameover/btn_fail3.png", screens::activity, 1},
    changeLineUp{"ui/gameover/btn_fail5.png", screens::lineUp};
constexpr char tryAgain[] = "ui/gameover/btn_fail4.png";

constexpr engine::Vec2 frameAt{0, -30}, reasonAt{0, 132}, hintAt{0, 100}, closeAt{320, 160};
constexpr engine::Vec2 troopsPictureAt{-272, -226}, troopsTextAt{20, -226};
constexpr float firstShortcut = 15;
constexpr int roomForShortcuts = 257;

// The panel comes down like a gate, then the ways out open one after the other.
constexpr float fallSeconds = 0.45f, openSeconds = 0.2f, secondsBetweenShortcuts = 0.12f;

std::string textOf(LoseReason reason) {
    switch (reason) {
        case LOSE_INVALID:
            return gameText("PVE_LOSE_INVALID");
        case LOSE_TIMEOVER:
            return gameText("PVE_LOSE_TIMEOVER");
        case LOSE_TOOWEAK:
            return gameText("PVE_LOSE_TOOWEAK");
        case LOSE_NPCDEAD:
            return gameText("PVE_LOSE_NPCDEAD");
        case LOSE_NONE:
            break;
    }
    // Reached by LOSE_NONE, which breaks out of the switch, and by a value outside the enum, so
    // the dialog still has a line to show.
    return "Sorry,Exception Occurs!!";
}

// Whoever is still being taught to fight would hardly find back by himself.
bool isLesson() {
    const QX2GuideManager& tutorial = *QX2GuideManager::getInstance();
    return isMode(PVE_MODE_CHAPTER) && tutorial.stepIsInBattle(tutorial.getMainStep(), tutorial.getSubStep());
}

// What makes the player stronger and is open to him.
std::vector<Shortcut> shortcuts() {
    // The line-up takes the place of the generals' house while that is closed. With callGenerals
    // added below, the list has at least two entries, which addShortcuts relies on when it divides
    // by their number.
    std::vector<Shortcut> result{isOpen(screens::generalsHouse.feature) ? trainGenerals : changeLineUp};
    if (isOpen(screens::blacksmith.feature)) result.push_back(forgeArms);
    result.push_back(callGenerals);
    return result;
}

// To the lost stage, where the servers are asked for leave to fight anew. Null: there is no such stage.
std::function<void()> wayToStage() {
    const GameGlobal* global = GameGlobal::instance();
    const PointModel* stage = global->getCurPointModel();
    if (!isMode(PVE_MODE_CHAPTER) || !stage || skillChapters.has(stage->chapterId)) return nullptr;
    // The ids are copied here, so a later tap opens the stage that was current when the dialog was
    // built, even if GameGlobal has moved on.
    return [mode = global->g_chapterMode, chapter = stage->chapterId, stage = stage->id,
            difficulty = global->g_level_id] {
        engine::openScreen(screens::campaign, {mode, chapter, stage, difficulty});
    };
}

}  // namespace

FailDialog* FailDialog::create(LoseReason reason) { return engine::make<FailDialog>(reason); }

bool FailDialog::init(LoseReason reason) {
    if (!QXBlockTouchLayer::init()) return false;
    addVeil(this);
    // Must exist before addShortcuts, which adds its buttons to it. The veil belongs to the layer
    // instead and so stays still while the panel falls.
    panel_ = engine::Node::create();
    addChild(panel_);
    addPicture(panel_, {"ui/gameover/shibaibeijing.png", frameAt});
    addText(panel_, textOf(reason), reasonAt, {24, qxColor(QX_COLOR_GOLD)});
    addText(panel_, gameText("PVE_FAIL_TIP"), hintAt, {22});
    addShortcuts();
    addButton(panel_, {"ui/public/guan.png", closeAt}, leaveFinishedBattle);
    if (isOpen(Feature::sweeping)) {
        addPicture(panel_, {"ui/gameover/ui_tip.png", troopsPictureAt})->setScale(0.75f);
        addText(panel_, gameText("PVE_AUTOFIGHT_TIP"), troopsTextAt, {18});
    }
    return true;
}

void FailDialog::addShortcuts() {
    struct Way {
        const char* picture;
        std::function<void()> go;
    };
    std::vector<Way> ways;
    // Asked first because a lesson is also a chapter battle, for which wayToStage could give an
    // answer too; the lesson goes straight back into battle instead.
    if (isLesson())
        ways.push_back({tryAgain, [] { enterBattle(); }});
    else if (const auto again = wayToStage())
        ways.push_back({tryAgain, again});
    for (const Shortcut& shortcut : shortcuts())
        ways.push_back({shortcut.picture, [shortcut] { openOrTell(shortcut.screen, {shortcut.argument}); }});
    constexpr float gap = 4;
    // Two to four ways share the room: four stand 64 apart (257 / 4, rounded down), at y 15, -49,
    // -113 and -177; two stand 128 apart.
    const int apart = roomForShortcuts / static_cast<int>(ways.size());
    for (size_t i = 0; i < ways.size(); ++i) {
        const engine::Vec2 at{0, firstShortcut - static_cast<float>(static_cast<int>(i) * apart)};
        QXButton* button = addButton(panel_, {ways[i].picture, at}, ways[i].go);
        // A button too tall for its share is shrunk to fit with the gap; the cap of 1 below keeps
        // a small one from being enlarged.
        const float fits = static_cast<float>(apart) / (button->contentSize().height + gap);
        button->setScale(0);
        // Starts at scale 0 and waits for the panel: the first opens after 0.45 s, the fourth
        // after 0.45 + 3 * 0.12 = 0.81 s.
        button->runAction(
            engine::sequence({engine::delay(fallSeconds + secondsBetweenShortcuts * static_cast<float>(i)),
                              engine::easeOut(engine::scaleTo(openSeconds, std::min(fits, 1.0f)), 2)}));
    }
}

void FailDialog::onEnter() {
    QXBlockTouchLayer::onEnter();
    const engine::Vec2 middle = engine::windowCentre();
    // Three times the middle's height is half a window above the top edge. In a window 640 high
    // the panel starts at 960 and comes to rest at 320.
    panel_->setPosition({middle.x, 3 * middle.y});
    panel_->runAction(engine::easeOut(engine::moveTo(fallSeconds, middle), 3));
    QXVol::playEffect(VOL_LOSE);
}
