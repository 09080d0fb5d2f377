#include <algorithm>

#include "Classes/app/screens.h"

#include "Classes/battle/view/loading_scene.h"
#include "Classes/battle/way_in.h"
#include "Classes/util/front.h"
#include "engine/app/director.h"

namespace {

// The chosen battle; or one by its chapter, its number there, its PVEMode and its difficulty.
void openBattle(const engine::ScreenArguments& arguments) {
    const auto number = [&](size_t index, int otherwise) {
        return engine::argumentAt(arguments, index).integer(otherwise);
    };
    if (!arguments.empty()) {
        const int mode = std::clamp(number(2, PVE_MODE_CHAPTER), int{PVE_MODE_CHAPTER}, int{PVE_MODE_RTPK});
        chooseBattle({static_cast<PVEMode>(mode), number(0, 1), number(1, 1), number(3, 0)});
    }
    engine::director().replaceScene(LoadingScene::create());
}

}  // namespace

void addBattle() { engine::addScreen(screens::battle, openBattle); }
