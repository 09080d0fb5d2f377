#pragma once
// What scripts can use of Lua itself. Nothing of it leaves the game's own files, runs machine code or ends
// the process; a script that never comes back is ended.

#include <lua.hpp>

namespace engine {

void openSandbox(lua_State* state);

// Like luaL_loadbuffer, for text only: bytecode is not checked by Lua and could do anything.
int loadScriptText(lua_State* state, const char* text, size_t length, const char* name);

// The steps that scripts may take until the next call, far more than any needs.
void renewScriptSteps(lua_State* state);

}  // namespace engine
