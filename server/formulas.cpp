#include "server/formulas.h"

#include <lua.hpp>

namespace stand_in {

namespace {

// The row of "client_config" whose script names prices.
constexpr int kPrices = 1;

}  // namespace

void Formulas::load() {
    state_ = {luaL_newstate(), lua_close};
    lua_State* lua = state_.get();
    for (const luaL_Reg library : {luaL_Reg{"", luaopen_base}, luaL_Reg{LUA_MATHLIBNAME, luaopen_math}}) {
        lua_pushcfunction(lua, library.func);
        lua_pushstring(lua, library.name);
        lua_call(lua, 1, 0);
    }
    const Json::Value& rows = tables_.table("client_config");
    if (!rows.isArray() || !rows.isValidIndex(kPrices) || !rows[kPrices]["u"].isString()) return;
    if (luaL_dostring(lua, rows[kPrices]["u"].asCString())) lua_settop(lua, 0);
}

int Formulas::operator()(const char* function, std::initializer_list<int> arguments) {
    if (!state_) load();
    lua_State* lua = state_.get();
    lua_getglobal(lua, function);
    for (int argument : arguments) lua_pushinteger(lua, argument);
    const bool failed = lua_pcall(lua, static_cast<int>(arguments.size()), 1, 0) != 0;
    const int result = failed ? 0 : static_cast<int>(lua_tonumber(lua, -1));
    lua_settop(lua, 0);
    return result;
}

}  // namespace stand_in
