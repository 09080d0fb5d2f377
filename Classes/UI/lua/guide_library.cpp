/*
 * Offers the tutorial manager and the way back to the hub to Lua as plain C functions under one
 * library name. Each returns the number of results that it pushed: 0 for commands, 1 for
 * questions, which answer with a boolean. No state is kept here; the manager is looked up at each
 * call.
 */
#include "Classes/UI/lua/guide_library.h"

#include "Classes/config/qx_config.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "Classes/util/front.h"
#include "engine/app/director.h"
#include "engine/script/script_engine.h"

namespace {

// A call such as QX2Guide:trigged("x") puts the library at 1 and "x" at 2.
constexpr int eventArgument = 2;  // the library itself comes first

QX2GuideManager& tutorial() { return *QX2GuideManager::getInstance(); }

int createLayer(lua_State*) {
    constexpr int aboveEverything = 2000;
    engine::Scene* scene = engine::director().runningScene();
    if (scene && QXConfig::instance()->getGuide2Open())
        scene->addChild(tutorial().createGuideLayer(), aboveEverything);
    return 0;
}

int removeLayer(lua_State*) {
    if (QXConfig::instance()->getGuide2Open()) tutorial().removeGuideLayer();
    return 0;
}

int trigger(lua_State* state) {
    // luaL_checkstring raises a Lua error when the argument is neither a string nor a number, so
    // trigged is not reached then.
    tutorial().trigged(luaL_checkstring(state, eventArgument));
    return 0;
}

int gotoHub(lua_State*) {
    goHome();
    return 0;
}

int isAwaited(lua_State* state) {
    lua_pushboolean(state, tutorial().waitsFor(luaL_checkstring(state, eventArgument)));
    return 1;
}

int isGuiding(lua_State* state) {
    const GuideOverlay* layer = tutorial().getGuideLayer();
    // Without a layer the script gets false, not nil.
    lua_pushboolean(state, layer && layer->isGuiding());
    return 1;
}

constexpr luaL_Reg functions[] = {{"createGuideLayer", createLayer},
                                  {"removeGuideLayer", removeLayer},
                                  {"trigged", trigger},
                                  {"gotoMainLayerScene", gotoHub},
                                  {"isSameWithCurTriggerName", isAwaited},
                                  {"isGuiding", isGuiding},
                                  {nullptr, nullptr}};

}  // namespace

void addGuideLibrary() { engine::scripts().addLibrary("QX2Guide", functions); }
