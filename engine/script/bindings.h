#pragma once
// Registers the engine's classes, under their own names. The .pkg files in bindings/ list what of them.

struct lua_State;

namespace engine {

int openBindings(lua_State* state);

}  // namespace engine
