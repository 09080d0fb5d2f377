#include "Classes/app/screens.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/ladder/qx_arena_ladder_layer.h"
#include "Classes/UI/ladder/qx_arena_layer.h"
#include "Classes/model/game_global.h"

namespace {

std::vector<unsigned> noPictures() { return {}; }

// Each contest has a step of the first tutorial, which begins here.
engine::Node* createArena(const engine::ScreenArguments&) {
    constexpr int seasonStep = 36, ladderStep = 34;
    for (const int step : {seasonStep, ladderStep}) {
        if (!global().checkGuideStep(step)) continue;
        global().closeGuideStep(step);
        engine::openScreen("QXGuide", {step});
        break;
    }
    return QXArenaLayer::create();
}

}  // namespace

void addLadderScreens() {
    addLoadedScreen(screens::arena, noPictures, createArena);
    addLoadedScreen(screens::ladder, noPictures, [](const auto&) { return QXArenaLadderLayer::create(); });
}
