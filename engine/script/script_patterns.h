#pragma once
// The text patterns of Lua's string library. Its own matcher can't be interrupted, overflows the stack on
// long patterns and takes years over some short ones.

#include <lua.hpp>

namespace engine {

// Puts find, match, gmatch and gsub into the library on top of the stack.
void addPatternFunctions(lua_State* state);

}  // namespace engine
