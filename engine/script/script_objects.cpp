/*
 * Gives an engine object one Lua value at a time, so that it comes back to scripts as the same
 * value with the same fields. pushObject looks the address up in a weak table and makes a userdata
 * with a reference of its own only when none is there; __gc gives that reference back. A second,
 * strong table keeps chosen values alive. Sizes go another way, as copies that belong to their
 * value.
 */
#include "engine/script/script_objects.h"

#include <tolua++.h>

#include "engine/script/script_limits.h"
#include "engine/script/script_types.h"

namespace engine {
namespace {

const char* const valuesKey = "engine.objects";            // address -> the script's value, weak
const char* const fieldsKey = "engine.nodes with fields";  // the same, and holds them

void pushStored(lua_State* state, const char* key, void (*make)(lua_State*)) {
    lua_getfield(state, LUA_REGISTRYINDEX, key);
    if (lua_istable(state, -1)) return;
    lua_pop(state, 1);
    make(state);
    lua_pushvalue(state, -1);
    lua_setfield(state, LUA_REGISTRYINDEX, key);
}

int releaseObject(lua_State* state) {
    (*static_cast<Object**>(lua_touserdata(state, 1)))->release();
    return 0;
}

bool isOfType(lua_State* state, int index, const char* type) {
    tolua_Error error;
    if (index < 0) index += lua_gettop(state) + 1;  // the library pushes before it looks
    // Light userdata is a bare address with no stored pointer behind it that toObject could read.
    return lua_isuserdata(state, index) && !lua_islightuserdata(state, index) &&
           tolua_isusertype(state, index, type, 0, &error);
}

void setType(lua_State* state, const char* type) {
    luaL_getmetatable(state, type);
    if (lua_isnil(state, -1)) {
        lua_pop(state, 1);
        luaL_getmetatable(state, "Object");
    }
    // Whatever collector the class's metatable had is replaced, since these values give back a
    // reference and do not own the object.
    lua_pushliteral(state, "__gc");
    lua_pushcfunction(state, releaseObject);
    lua_rawset(state, -3);
    lua_setmetatable(state, -2);
}

void pushNew(lua_State* state, Object* object, const char* type) {
    // This may raise an error, so it comes before anything is made.
    spendNativeWork(state, 1);
    *static_cast<void**>(lua_newuserdata(state, sizeof(void*))) = object;
    // New userdata starts with the running function's environment, which readField would take for
    // the object's fields.
    lua_pushvalue(state, TOLUA_NOPEER);
    lua_setfenv(state, -2);
    setType(state, type);
    // Last, to pair with __gc: an error before setType is done leaves a value that releases
    // nothing.
    object->retain();
}

}  // namespace

void pushWeakTable(lua_State* state) {
    lua_newtable(state);
    lua_newtable(state);
    lua_pushliteral(state, "v");
    lua_setfield(state, -2, "__mode");
    lua_setmetatable(state, -2);
}

void pushKnownObjects(lua_State* state) { pushStored(state, valuesKey, pushWeakTable); }
void pushNodesWithFields(lua_State* state) {
    pushStored(state, fieldsKey, [](lua_State* state) { lua_newtable(state); });
}

// `value` must not be relative to the top, which moves here. Entering a node among those with
// fields is left to the caller.
void pushOwnTable(lua_State* state, int value) {
    lua_getfenv(state, value);
    if (!lua_rawequal(state, -1, TOLUA_NOPEER)) return;
    lua_pop(state, 1);
    lua_newtable(state);
    lua_pushvalue(state, -1);
    lua_setfenv(state, value);
}

Object* toObject(lua_State* state, int index) {
    return isOfType(state, index, "Object") ? *static_cast<Object**>(lua_touserdata(state, index)) : nullptr;
}

void pushSize(lua_State* state, Size size) {
    tolua_pushusertype(state, new Size(size), "Size");
    tolua_register_gc(state, lua_gettop(state));
}

// The pointer is good only as long as the script's value lives.
const Size* toSize(lua_State* state, int index) {
    return isOfType(state, index, "Size") ? *static_cast<const Size**>(lua_touserdata(state, index))
                                          : nullptr;
}

void pushObject(lua_State* state, void* address, const char* declared) {
    if (!address) return lua_pushnil(state);
    auto* object = static_cast<Object*>(address);
    const char* type = scriptTypeOf(*object, declared);
    pushKnownObjects(state);
    lua_pushlightuserdata(state, object);
    lua_rawget(state, -2);
    if (!isOfType(state, -1, "Object")) {
        lua_pop(state, 1);
        pushNew(state, object, type);
        lua_pushlightuserdata(state, object);
        lua_pushvalue(state, -2);
        lua_rawset(state, -4);
    } else if (!isOfType(state, -1, type)) {
        // The value stays and only its metatable changes, so variables that already hold it gain
        // the methods too.
        setType(state, type);
    }
    lua_remove(state, -2);
}

}  // namespace engine
