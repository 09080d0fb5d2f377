/*
 * Registers the event screens by name, each with a function that makes it. Loaded screens also
 * name the pictures they need, while the explore dialog loads its own and is laid over the running
 * scene instead of replacing it.
 */
#include "Classes/app/screens.h"

#include "Classes/UI/card/card_art.h"
#include "Classes/UI/components/loading_ui.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/events/fuben_layer.h"
#include "Classes/UI/events/qx_arena_rtpk_layer.h"
#include "Classes/UI/events/qx_world_boss_layer.h"
#include "Classes/UI/events/qx_world_war_explore_dialog.h"
#include "Classes/UI/events/qx_world_war_layer.h"
#include "Classes/UI/events/world_war_pictures.h"
#include "engine/app/director.h"

namespace {

// The first argument means the boss's kind for one screen and the area for the war map and the
// dialog.
int numberFrom(const engine::ScreenArguments& arguments) {
    return engine::argumentAt(arguments, 0).integer();
}

}  // namespace

void addEvents() {
    addLoadedScreen(screens::instances, noPictures, [](const auto&) { return FubenLayer::create(); });
    addLoadedScreen(screens::worldBoss, QXWorldBossLayer::pictures,
                    [](const auto& arguments) { return QXWorldBossLayer::create(numberFrom(arguments)); });
    addLoadedScreen(screens::duels, noPictures, [](const auto&) { return QXArenaRTPKLayer::create(); });
    addLoadedScreen(screens::worldWar, warPictures,
                    [](const auto& arguments) { return QXWorldWarLayer::create(numberFrom(arguments)); });
    // Over whatever screen is up.
    engine::addScreen("QXWorldWarExploreDialog", [](const engine::ScreenArguments& arguments) {
        constexpr int aboveScreen = 2000;
        engine::Scene* scene = engine::director().runningScene();
        // The area is read out now and copied, because the callback may run after the arguments
        // are gone.
        whenLoaded(scene, warPictures(), [scene, area = numberFrom(arguments)] {
            // An area out of range gives null, and nothing is added.
            if (auto* dialog = QXWorldWarExploreDialog::create(area)) scene->addChild(dialog, aboveScreen);
        });
    });
}
