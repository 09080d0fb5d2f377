#pragma once
// Engine objects in scripts. A script's value holds a reference of the object until the collector takes it.
// Every bound class has Object as its first base, so that one address serves for all its types.

#include <lua.hpp>

#include "engine/base/geometry.h"
#include "engine/base/object.h"

namespace engine {

// As the most special bound class that the object is known by; null gives nil. `type` may be empty.
void pushObject(lua_State* state, void* object, const char* type);
// Null when something else stands there.
Object* toObject(lua_State* state, int index);

// Sizes are values, not objects.
void pushSize(lua_State* state, Size size);
const Size* toSize(lua_State* state, int index);

}  // namespace engine
