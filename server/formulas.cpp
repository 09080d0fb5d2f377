/*
 * Runs small Lua scripts from a table and gives back one integer per call. The first call makes
 * the interpreter and loads the scripts; later calls share that state, with whatever globals the
 * scripts keep in it.
 */
#include "server/formulas.h"

#include <lua.hpp>

namespace stand_in {

namespace {

// The rows of "client_config" whose scripts name prices and hours: the usual ones, energy, the raid's, those
// of assistants, guilds and duels.
constexpr Json::ArrayIndex kPrices[] = {1, 2, 14, 15, 17, 20};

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
    if (!rows.isArray()) return;
    // A script that fails leaves its message on the stack; clearing it lets the next ones load.
    for (const Json::ArrayIndex row : kPrices)
        if (rows.isValidIndex(row) && rows[row]["u"].isString() &&
            luaL_dostring(lua, rows[row]["u"].asCString()))
            lua_settop(lua, 0);
}

int Formulas::operator()(const char* function, std::initializer_list<int> arguments, int result) {
    if (!state_) load();
    lua_State* lua = state_.get();
    lua_settop(lua, 0);
    lua_getglobal(lua, function);
    for (int argument : arguments) lua_pushinteger(lua, argument);
    // Asking for result + 1 values puts the wanted one on top; Lua fills up with nil, read as 0,
    // where the function gave fewer. An unknown name is a nil global, whose call fails here.
    const bool failed = lua_pcall(lua, static_cast<int>(arguments.size()), result + 1, 0) != 0;
    const int value = failed                   ? 0
                      : lua_isboolean(lua, -1) ? lua_toboolean(lua, -1)
                                               : static_cast<int>(lua_tonumber(lua, -1));
    lua_settop(lua, 0);
    return value;
}

}  // namespace stand_in
