#include "Classes/UI/lua/lua_scene.h"

#include <utility>

#include "Classes/UI/components/loading_ui.h"
#include "Classes/UI/lua/guide_library.h"
#include "Classes/config/txt_config.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "Classes/model/game_global.h"
#include "Classes/platform/wyx_plat_form_adapter.h"
#include "Classes/script/qx_lua_call_cpp.h"
#include "Classes/script/qx_ui_lua.h"
#include "Classes/util/front.h"

namespace {

void whenScriptsLoaded(engine::Node* screen, std::function<void()> then) {
    whenLoaded(screen, {QXUILua::groups.begin(), QXUILua::groups.end()}, std::move(then));
}

}  // namespace

bool LuaScene::initQXScene() {
    GameGlobal::instance()->setScreenDesign();
    return true;
}

void LuaScene::onTranslationSceneEnter() { platform().onSceneInit("MainLayer", "0"); }

void LuaScene::onTranslationSceneExit() { platform().popAdapterViewStack(); }

void LuaScene::onEnter() {
    QXScene::onEnter();
    if (started_) return QXLuaCallCpp::setLuaUIIng(true);  // back from a scene that was put over it
    whenScriptsLoaded(this, [this] { run(); });
}

// A step must not point into the picture that is up while the scripts load.
void LuaScene::onEntered() {
    QXScene::onEntered();
    QX2GuideManager::getInstance()->setLayerShown(started_);
}

// Called twice if another scene covered this one while its scripts loaded.
void LuaScene::run() {
    if (std::exchange(started_, true)) return;
    QX2GuideManager::getInstance()->setLayerShown(true);
    addGuideLibrary();
    // Nothing on this screen would lead on.
    if (!runScreenScript()) goHome();
}

bool runScreenScript() {
    if (QXUILua::instance()->runEntry()) return true;
    QXLuaCallCpp::setLuaUIIng(false);
    popTip(gameText("SCREEN_FAILED"));
    return false;
}

void showHubPanel(engine::Node* hub) {
    constexpr int panel = 10000;
    if (QXLuaCallCpp::getRunActiveId() == panel) return;
    QXLuaCallCpp::setRunActiveId(panel);
    whenScriptsLoaded(hub, [] { runScreenScript(); });
}
