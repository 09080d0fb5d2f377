#include "Classes/app/screens.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/ladder/qx_arena_ladder_layer.h"
#include "Classes/UI/ladder/qx_arena_layer.h"

void addLadderScreens() {
    addLoadedScreen(screens::arena, noPictures, [](const auto&) { return QXArenaLayer::create(); });
    addLoadedScreen(screens::ladder, noPictures, [](const auto&) { return QXArenaLadderLayer::create(); });
}
