#pragma once
// Gives a Lua state the engine's classes, under their own names. The .pkg files in bindings/ list what of
// them.

struct lua_State;

namespace engine {

void openBindings(lua_State* state);

}  // namespace engine
