#pragma once
// What the script of a skill can do to the squads that it reaches.

#include <lua.hpp>

extern const luaL_Reg skillLibrary[];
