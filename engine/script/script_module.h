#pragma once
// Between the generated bindings and the scripts. The generator's class tables are metatables that read and
// write foreign memory in the wrong hands. Scripts get tables of their own with the makers, methods and
// constants; they may add to them.

#include <lua.hpp>

namespace engine {

// Runs the generated function and gives scripts what it registers. For a protected call.
void openScriptModule(lua_State* state, lua_CFunction open);

// Pushes a native function as scripts get it: after each call they answer for what it has made.
void pushTallied(lua_State* state, lua_CFunction function);

}  // namespace engine
