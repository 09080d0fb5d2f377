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

// For whoever looks through all that scripts know: a new table that lets go of its values when nothing else
// holds them, the one from each object's address to its value, and a value's own table, with the fields that
// a script gave it. A node's value would end with the script's last variable, and its fields with it: those
// that have some stand in one more table, which holds them.
void pushWeakTable(lua_State* state);
void pushKnownObjects(lua_State* state);
void pushOwnTable(lua_State* state, int value);
void pushNodesWithFields(lua_State* state);

// Sizes are values, not objects.
void pushSize(lua_State* state, Size size);
const Size* toSize(lua_State* state, int index);

}  // namespace engine
