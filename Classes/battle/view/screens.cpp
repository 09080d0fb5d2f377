#include "Classes/app/screens.h"

#include "Classes/battle/view/loading_scene.h"
#include "Classes/model/game_global.h"
#include "engine/app/director.h"
#include "engine/app/screens.h"

// A stage of the campaign: its chapter and its number there.
void addBattle() {
    engine::addScreen("LoadingScene", [](const engine::ScreenArguments& arguments) {
        GameGlobal* global = GameGlobal::instance();
        global->setPVEMode(PVE_MODE_CHAPTER);
        global->setCurPointModel(nullptr);
        global->g_chapter_id = engine::argumentAt(arguments, 0).integer(1);
        global->g_point_id = engine::argumentAt(arguments, 1).integer(1);
        engine::director().replaceScene(LoadingScene::create());
    });
}
