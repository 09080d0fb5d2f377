#pragma once
// "Chapter": what the script of a stage can do and ask in the running battle.

#include <lua.hpp>

extern const luaL_Reg stageLibrary[];
