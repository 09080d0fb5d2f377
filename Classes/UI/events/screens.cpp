#include "Classes/app/screens.h"

#include "Classes/UI/card/card_art.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/events/fuben_layer.h"
#include "Classes/UI/events/qx_arena_rtpk_layer.h"
#include "Classes/UI/events/qx_world_boss_layer.h"
#include "Classes/UI/events/qx_world_war_layer.h"
#include "Classes/UI/events/world_war_pictures.h"

namespace {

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
}
