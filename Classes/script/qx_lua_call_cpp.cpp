#include "Classes/script/qx_lua_call_cpp.h"

#include "Classes/model/game_global.h"

int QXLuaCallCpp::getLoadRequestSize() {
    const GameGlobal* global = GameGlobal::instance();
    return static_cast<int>(global->g_loadRequests.size() + global->g_reloadRequests.size());
}
