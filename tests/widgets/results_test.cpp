/*
 * Taps the dialogs that follow a lost battle, a full bag or something worth sharing, and checks
 * where they lead. Instead of real screens the fixture registers recorders, which write the
 * screen's name and its integer arguments into heard; a test taps, then compares what taken()
 * returns. Dialogs read the global game state, so a test sets that up before it creates one.
 */
#include <gmock/gmock.h>

#include "Classes/UI/dialog/packet_full_dialog.h"
#include "Classes/UI/dialog/share_dialog.h"
#include "Classes/battle/control/fail_dialog.h"
#include "Classes/model/game_global.h"
#include "Classes/model/limit_model.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/point_model.h"
#include "Classes/util/front.h"
#include "tests/widgets/tables_stage.h"

using engine::Vec2;
using testing::ElementsAre;

namespace {

class Results : public TablesStage {
  protected:
    Results() {
        for (const std::string name :
             {screens::campaign, screens::instances, screens::worldWar, screens::guild, screens::lineUp,
              screens::equipment, screens::hub, screens::activity, screens::generalsHouse,
              screens::blacksmith, screens::sellGenerals})
            add(name);
    }
    void add(const std::string& name) {
        // The name is captured by value, because the recorder outlives the loop that registers it.
        // Opening the world scene with 1 and 3 is noted as "QXWorldScene 1 3".
        engine::addScreen(name, [this, name](const engine::ScreenArguments& arguments) {
            std::string opened = name;
            for (const auto& argument : arguments) opened += " " + std::to_string(argument.integer());
            heard.push_back(opened);
        });
    }
    // Features without a level to reach.
    static void open(const char* features) {
        // The rows have to be stored before init, which makes the limits follow them.
        store("system_open_control", features);
        ModelMgr::instance()->getLimitModelMgr()->init();
    }
    std::vector<std::string> taken() { return std::exchange(heard, {}); }
    std::vector<std::string> heard;
};

TEST_F(Results, ALostBattleLeadsBackToWhereItWasChosen) {
    const Vec2 close{832, 544};
    const struct {
        PVEMode mode;
        int chapter;
        const char* screen;
    } cases[] = {{PVE_MODE_CHAPTER, 3, "QXWorldScene 1 3"},
                 {PVE_MODE_CHAPTER, 401, "FubenLayer"},
                 {PVE_MODE_CHAPTER, 500, "FubenLayer"},
                 {PVE_MODE_CHAPTER, 501, "QXWorldScene 1 501"},
                 {PVE_MODE_WORLD_WAR, 207, "QXWorldWarScene 7"},
                 {PVE_MODE_GUILD_DUNGEON, 1, "GuildScene 1"},
                 {PVE_MODE_RTPK, 1, "MainLayerScene"}};  // a screen that the game lacks
    GameGlobal::instance()->g_chapterMode = CHAPTER_MODE_HERO;
    for (const auto& [mode, chapter, screen] : cases) {
        GameGlobal::instance()->setPVEMode(mode);
        GameGlobal::instance()->g_chapter_id = chapter;
        FailDialog* dialog = put(FailDialog::create(LOSE_TIMEOVER));
        seconds(1);
        tap(close);
        EXPECT_THAT(taken(), ElementsAre(screen));
        // The next dialog is tapped at the same point, so this one must be gone by then.
        dialog->removeFromParent();
    }
}

TEST_F(Results, ALostBattleShowsTheWaysThatAreOpen) {
    // Opens a fresh dialog, taps the middle of the screen at the given heights and returns the
    // screens this opened, in the order of the taps.
    const auto tapAll = [this](const std::vector<float>& heights) {
        FailDialog* dialog = put(FailDialog::create(LOSE_NONE));
        seconds(1);
        for (const float height : heights) tap({512, height});
        dialog->removeFromParent();
        return taken();
    };
    const auto stage = engine::Ref<PointModel>::adopt(new PointModel);
    stage->id = 12;
    stage->chapterId = 1;
    GameGlobal::instance()->setCurPointModel(stage);
    // Three ways lie 85 apart. The first carries chapter 1 and stage 12 of the current stage.
    EXPECT_THAT(tapAll({399, 314, 229}),
                ElementsAre("QXWorldScene 0 1 12 0", "QXCardChooseLayer 0", "LuaScene 1"));
    GameGlobal::instance()->setCurPointModel(nullptr);
    open(R"([{"id": 6}])");
    // Two ways are spread differently from three: they lie at 399 and 271, and with no current
    // stage the first leads elsewhere.
    EXPECT_THAT(tapAll({399, 271}), ElementsAre("WjwScene 0", "LuaScene 1"))
        << "the blacksmith is still closed";
}

TEST_F(Results, AFullBagIsToldOnce) {
    // Dialogs are counted as children of the scene: the three calls in a row may add only one.
    const size_t before = scene->children().size();
    PacketFullDialog::AddPacketFullDialog(404);
    PacketFullDialog::AddPacketFullDialog(501);
    PacketFullDialog::AddPacketFullDialog(500);
    EXPECT_EQ(scene->children().size(), before + 1);
    tap({617, 334});
    EXPECT_EQ(scene->children().size(), before) << "cancelled";
    PacketFullDialog::AddPacketFullDialog(501);
    tap({417, 334});
    EXPECT_THAT(taken(), ElementsAre("EquipScene"));
    PacketFullDialog::AddPacketFullDialog(500);
    // One child more than at the start also shows that the dialog tapped before has closed.
    EXPECT_EQ(scene->children().size(), before + 1);

    struct Teller : Front {
        void popTip(const std::string&, TipKind) override { ++told; }
        int told = 0;
    } teller;
    Front::set(&teller);
    constexpr Vec2 sellGenerals{577, 297};
    tap(sellGenerals);
    EXPECT_EQ(teller.told, 1) << "the generals' house is still closed";
    open(R"([{"id": 6}])");
    seconds(1);
    PacketFullDialog::AddPacketFullDialog(500);
    tap(sellGenerals);
    EXPECT_THAT(taken(), ElementsAre("CardHomeChooseScene"));
    // The teller is a local object, so the pointer to it must be withdrawn before the test
    // returns.
    Front::set(nullptr);
}

TEST_F(Results, WhatIsWorthSharingLeadsToItsActivity) {
    ShareDialog* dialog = ShareDialog::popTips("Ten in a row", false, {true, true});
    // While a dialog is up, a second call returns the same one and makes no other.
    EXPECT_EQ(ShareDialog::popTips("Eleven", false, {true, true}), dialog);
    tap(dialog->childByTag(10)->position());
    seconds(0.1f);
    EXPECT_THAT(taken(), ElementsAre("LuaScene 9"));
    // The Ref lets the test ask for the parent after the note has left the scene. Its tap opens
    // nothing, and it goes by itself between 0.9 and 1.1 seconds.
    const engine::Ref<ShareDialog> note = ShareDialog::popTips("Gone soon", true, {true, true});
    tap(note->childByTag(10)->position());
    seconds(0.9f);
    EXPECT_TRUE(note->parent());
    seconds(0.2f);
    EXPECT_FALSE(note->parent());
    EXPECT_THAT(taken(), testing::IsEmpty());
}

}  // namespace
