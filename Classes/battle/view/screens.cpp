#include "Classes/app/screens.h"

#include "Classes/battle/view/loading_scene.h"
#include "Classes/model/game_global.h"
#include "Classes/util/front.h"
#include "engine/app/director.h"

namespace {

// The chosen stage; or one of the campaign, by its chapter and its number there.
void openBattle(const engine::ScreenArguments& arguments) {
    GameGlobal* global = GameGlobal::instance();
    if (!arguments.empty()) {
        global->setPVEMode(PVE_MODE_CHAPTER);
        global->setCurPointModel(nullptr);
        global->g_chapter_id = engine::argumentAt(arguments, 0).integer();
        global->g_point_id = engine::argumentAt(arguments, 1).integer(1);
    }
    engine::director().replaceScene(LoadingScene::create());
}

}  // namespace

void addBattle() { engine::addScreen(screens::battle, openBattle); }
