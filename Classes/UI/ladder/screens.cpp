#include "Classes/app/screens.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_block_touch_layer.h"
#include "Classes/UI/ladder/qx_arena_ladder_layer.h"
#include "Classes/UI/ladder/qx_arena_layer.h"
#include "engine/app/director.h"

namespace {

// A picture that explains everything. A tap anywhere closes it.
void addHelp(const char* name, const char* picture) {
    engine::addScreen(name, [picture](const engine::ScreenArguments&) {
        constexpr int overPanels = 1000;
        engine::Scene* scene = engine::director().runningScene();
        if (!scene) return;
        auto* help = QXBlockTouchLayer::create();
        help->setTouchRemove(true);
        addPicture(help, {picture, engine::windowCentre()});
        scene->addChild(help, overPanels);
    });
}

}  // namespace

void addLadderScreens() {
    addLoadedScreen(screens::arena, noPictures, [](const auto&) { return QXArenaLayer::create(); });
    addLoadedScreen(screens::ladder, noPictures, [](const auto&) { return QXArenaLadderLayer::create(); });
    addHelp("QXArenaLadderHelpLayer", "ui/arena/ladder/ttbz.png");
    addHelp("QXArenaPointsHelpLayer", "ui/arena/jfbz.png");
}
