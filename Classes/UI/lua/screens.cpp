#include "Classes/app/screens.h"
#include "Classes/UI/components/qx_translation_scene.h"
#include "Classes/UI/lua/lua_scene.h"
#include "Classes/script/pb_library.h"
#include "Classes/script/qx_lua_call_cpp.h"
#include "engine/app/director.h"
#include "engine/app/screens.h"
#include "engine/render/sprite.h"
#include "engine/script/script_engine.h"

int tolua_Luaqxuit_open(lua_State* state);

namespace {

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
    engine::scripts().addModule(tolua_Luaqxuit_open);
    engine::scripts().addModule(openPbLibrary);
    engine::addScreen("LuaScene", openScriptScreen);
}
