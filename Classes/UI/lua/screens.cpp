#include "Classes/app/screens.h"
#include "Classes/UI/components/qx_translation_scene.h"
#include "Classes/UI/effects/qx_effect_manager.h"
#include "Classes/UI/lua/copies.h"
#include "Classes/UI/lua/lua_scene.h"
#include "Classes/config/txt_config.h"
#include "Classes/script/pb_library.h"
#include "Classes/script/qx_lua_call_cpp.h"
#include "Classes/util/front.h"
#include "engine/app/director.h"
#include "engine/app/screens.h"
#include "engine/base/clock.h"
#include "engine/base/scheduler.h"
#include "engine/render/sprite.h"
#include "engine/script/script_engine.h"

int openGameClasses(lua_State* state);

namespace {

// Some scripts fail in every frame, and a tip takes all touches: between two of them the player can leave.
// Others fail while their scene goes: the next one shows the tip.
void tellOfFailure() {
    effects().beginGetPrize(0, 0);  // ends the list that the script may have begun, however long it is
    constexpr int pause = 10;
    static int64_t lastTold = 0;
    const int64_t now = engine::clock().seconds();
    if (!QXLuaCallCpp::isInLuaUIIng() || std::abs(now - lastTold) < pause) return;
    lastTold = now;
    engine::scheduler().post([] { popTip(gameText("SCREEN_FAILED")); });
}

// What a script needs to know: which of its screens, and from where the player comes.
void openScriptScreen(const engine::ScreenArguments& arguments) {
    constexpr int byLevel = 1;
    QXLuaCallCpp::setRunActiveId(engine::argumentAt(arguments, 0).integer(byLevel));
    QXLuaCallCpp::setBackClassName(engine::argumentAt(arguments, 1).text("MainLayer"));
    engine::director().replaceScene(
        QXTranslationScene::create(LuaScene::create(), engine::Sprite::create("ui/mainlayer/beijing.jpg"), 0,
                                   "shipei/beijing_1.jpg", "shipei/beijing_2.jpg"));
}

}  // namespace

void addScriptScreens() {
    removeCopies();
    engine::scripts().addModule(openGameClasses);
    engine::scripts().addModule(openPbLibrary);
    engine::scripts().onFailure(tellOfFailure);
    engine::addScreen("LuaScene", openScriptScreen);
}
