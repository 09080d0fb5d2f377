#include "engine/script/script_objects.h"

#include <tolua++.h>

#include "engine/script/script_types.h"

namespace engine {
namespace {

const char* const valuesKey = "engine.objects";  // address -> the script's value, weak

int releaseObject(lua_State* state) {
    Object* object = toObject(state, 1);
    if (!object) return 0;
    // Scripts can reach this function: what has lost its type cannot be released twice.
    lua_pushnil(state);
    lua_setmetatable(state, 1);
    object->release();
    return 0;
}

// The library's own collector frees whatever it is given, so it serves releaseValue() alone.
bool releasing = false;

int collectValue(lua_State* state) {
    if (!releasing) return 0;
    lua_pushvalue(state, lua_upvalueindex(1));
    lua_pushvalue(state, 1);
    lua_call(state, 1, 0);
    return 0;
}

// Values like points belong to the script; a script that ends one by hand is left with nothing of that type.
int releaseValue(lua_State* state) {
    lua_settop(state, 1);
    lua_pushvalue(state, lua_upvalueindex(1));
    lua_pushvalue(state, 1);
    releasing = true;
    lua_call(state, 1, 0);
    releasing = false;
    if (lua_isuserdata(state, 1)) {
        lua_pushnil(state);
        lua_setmetatable(state, 1);
    }
    return 0;
}

void pushWeakTable(lua_State* state) {
    lua_getfield(state, LUA_REGISTRYINDEX, valuesKey);
    if (lua_istable(state, -1)) return;
    lua_pop(state, 1);
    lua_newtable(state);
    lua_newtable(state);
    lua_pushliteral(state, "v");
    lua_setfield(state, -2, "__mode");
    lua_setmetatable(state, -2);
    lua_pushvalue(state, -1);
    lua_setfield(state, LUA_REGISTRYINDEX, valuesKey);
}

bool isOfType(lua_State* state, int index, const char* type) {
    tolua_Error error;
    if (index < 0) index += lua_gettop(state) + 1;  // the library pushes before it looks
    return lua_isuserdata(state, index) && !lua_islightuserdata(state, index) &&
           tolua_isusertype(state, index, type, 0, &error);
}

void setType(lua_State* state, const char* type) {
    luaL_getmetatable(state, type);
    if (lua_isnil(state, -1)) {
        lua_pop(state, 1);
        luaL_getmetatable(state, "Object");
    }
    lua_pushliteral(state, "__gc");
    lua_pushcfunction(state, releaseObject);
    lua_rawset(state, -3);
    lua_setmetatable(state, -2);
}

void pushNew(lua_State* state, Object* object, const char* type) {
    *static_cast<void**>(lua_newuserdata(state, sizeof(void*))) = object;
    lua_pushvalue(state, TOLUA_NOPEER);
    lua_setfenv(state, -2);
    setType(state, type);
    object->retain();
}

// tolua.cast(object, "Type"): nil unless it is one.
int castObject(lua_State* state) {
    Object* object = toObject(state, 1);
    const char* type = luaL_checkstring(state, 2);
    if (object && isScriptType(*object, type))
        pushObject(state, object, type);
    else
        lua_pushnil(state);
    return 1;
}

// The guard gets the type's old function as its upvalue.
void guardValue(lua_State* state, const char* type, const char* function, lua_CFunction guard) {
    luaL_getmetatable(state, type);
    lua_pushstring(state, function);
    lua_pushvalue(state, -1);
    lua_rawget(state, -3);
    lua_pushcclosure(state, guard, 1);
    lua_rawset(state, -3);
    lua_pop(state, 1);
}

}  // namespace

Object* toObject(lua_State* state, int index) {
    return isOfType(state, index, "Object") ? *static_cast<Object**>(lua_touserdata(state, index)) : nullptr;
}

void pushObject(lua_State* state, void* address, const char* declared) {
    if (!address) return lua_pushnil(state);
    auto* object = static_cast<Object*>(address);
    const char* type = scriptTypeOf(*object, declared);
    pushWeakTable(state);
    lua_pushlightuserdata(state, object);
    lua_rawget(state, -2);
    if (!isOfType(state, -1, "Object")) {
        lua_pop(state, 1);
        pushNew(state, object, type);
        lua_pushlightuserdata(state, object);
        lua_pushvalue(state, -2);
        lua_rawset(state, -4);
    } else if (!isOfType(state, -1, type)) {
        setType(state, type);
    }
    lua_remove(state, -2);
}

void guardTypes(lua_State* state) {
    for (const char* type : scriptValueTypes) {
        guardValue(state, type, "__gc", releaseValue);
        guardValue(state, type, ".collector", collectValue);
    }
    lua_getglobal(state, "tolua");
    for (const char* unsafe : {"takeownership", "releaseownership"}) {
        lua_pushnil(state);
        lua_setfield(state, -2, unsafe);
    }
    lua_pushcfunction(state, castObject);
    lua_setfield(state, -2, "cast");
    lua_pop(state, 1);
}

}  // namespace engine
