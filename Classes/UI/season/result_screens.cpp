/*
 * Registers the season's screens that lie over whatever is running instead of replacing it. Each
 * handler makes its layer and passes it to overScreen, which adds it to the running scene. The
 * names can be opened once addSeasonResults has been called.
 */
#include "Classes/UI/season/points_ranks.h"
#include "Classes/UI/season/qx_arena_points_pop_img_layer.h"
#include "Classes/UI/season/qx_arena_points_result_layer.h"
#include "Classes/app/screens.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/arena.h"
#include "Classes/util/front.h"
#include "engine/app/director.h"
#include "engine/app/screens.h"

namespace {

void overScreen(engine::Node* layer) {
    constexpr int overPanels = 1000;
    // Without a running scene the layer is not added, and the call shows nothing.
    if (engine::Scene* scene = engine::director().runningScene()) scene->addChild(layer, overPanels);
}

}  // namespace

void addSeasonResults() {
    // The player's rank, from 0.
    engine::addScreen(screens::pointsRanks, [](const engine::ScreenArguments& arguments) {
        QXPVPPointsRankLayer* ranks = QXPVPPointsRankLayer::create();
        ranks->setMyRank(engine::argumentAt(arguments, 0).integer());
        overScreen(ranks);
    });
    engine::addScreen(screens::lastPointsRanks,
                      [](const auto&) { overScreen(QXPVPPointsPreRankLayer::create()); });
    // Of each fight once.
    engine::addScreen("QXArenaPointsResultLayer", [](const auto&) {
        // rememberFight raises this flag and the page lowers it on entering, so a second opening
        // without a new fight ends in the tip.
        if (!arena().getPvpPlayerFlag()) return popTip(gameText("ARENA_NO_FIGHT"));
        overScreen(QXArenaPointsResultLayer::create());
    });
    engine::addScreen("QXArenaPointsPopImgLayer",
                      [](const auto&) { overScreen(QXArenaPointsPopImgLayer::create()); });
}
