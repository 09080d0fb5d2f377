/*
 * Runs a generated binding function with an empty table in place of the globals, then copies what
 * it left there into the real ones, wrapping native functions without upvalues in callTallied.
 * Class metatables are held back: pushSeen makes a second table for each, kept under seenKey, and
 * puts readField and writeField in front of the generator's variables and fields. While copySeen
 * walks the modules these tables may still be empty; hideMetatables fills them afterwards from the
 * metatables in the registry. That registry leads from type name to metatable and back, which most
 * checks here rely on.
 */
#include "engine/script/script_module.h"

#include <tolua++.h>

#include <string>

#include "engine/base/tally.h"
#include "engine/scene/node.h"
#include "engine/script/script_limits.h"
#include "engine/script/script_objects.h"
#include "engine/script/script_types.h"

namespace engine {
namespace {

const char* const seenKey = ".seen";  // in a metatable: the table that scripts see

// Past the metamethods, which the generator gives to its tables too.
void getRaw(lua_State* state, int table, const char* key) {
    // The key is pushed before the lookup, so a negative `table` would name the wrong slot.
    lua_pushstring(state, key);
    lua_rawget(state, table);
}
void setRaw(lua_State* state, int table, const char* key) {
    lua_pushstring(state, key);
    lua_insert(state, -2);
    lua_rawset(state, table);
}

// The fields that a script gave the object, then the class, then the variables.
int readField(lua_State* state) {
    lua_settop(state, 2);
    lua_getfenv(state, 1);
    // TOLUA_NOPEER stands for an object without fields of its own, as pushNew sets it.
    if (!lua_rawequal(state, 3, TOLUA_NOPEER)) {
        lua_pushvalue(state, 2);
        lua_rawget(state, 3);
        if (!lua_isnil(state, -1)) return 1;
    }
    lua_pushvalue(state, 2);
    // Not raw: methods of a base class are found through the __index that updateSeen links.
    lua_gettable(state, lua_upvalueindex(1));
    if (!lua_isnil(state, -1)) return 1;

    lua_settop(state, 2);
    // Slot 3 climbs from the object to its metatable, then to that one's metatable, which is the
    // base class. Each step drops what the last one left above it.
    for (lua_pushvalue(state, 1); lua_getmetatable(state, 3); lua_settop(state, 3)) {
        lua_replace(state, 3);
        getRaw(state, 3, ".get");
        if (!lua_istable(state, 4)) continue;
        lua_pushvalue(state, 2);
        lua_rawget(state, 4);
        const lua_CFunction get = lua_tocfunction(state, -1);
        if (!get) continue;
        // The getter runs within this same call and finds only the object on the stack.
        lua_settop(state, 1);
        return get(state);
    }
    return 0;
}

// A variable of the class, or else a field of the script's own.
int writeField(lua_State* state) {
    lua_settop(state, 3);
    lua_pushvalue(state, lua_upvalueindex(1));
    for (int i = 1; i <= 3; ++i) lua_pushvalue(state, i);
    lua_call(state, 3, 0);
    Object* const object = toObject(state, 1);
    lua_getfenv(state, 1);
    // Still TOLUA_NOPEER means that a variable was set and no field stored. A node with fields is
    // entered by address in the table that holds its value; other objects lose theirs with the
    // last variable.
    if (lua_rawequal(state, -1, TOLUA_NOPEER) || !dynamic_cast<Node*>(object)) return 0;
    pushNodesWithFields(state);
    lua_pushlightuserdata(state, object);
    lua_pushvalue(state, 1);
    lua_rawset(state, -3);
    return 0;
}

// Goes from the table to its type name and from there back to a table: only a class's metatable
// arrives at itself. The tables that scripts see are registered under the same name, but it leads
// to the metatable, so they give false. `index` must not be relative to the top.
bool isMetatable(lua_State* state, int index) {
    lua_pushvalue(state, index);
    lua_rawget(state, LUA_REGISTRYINDEX);  // its type's name
    if (lua_isstring(state, -1)) lua_rawget(state, LUA_REGISTRYINDEX);
    const bool is = lua_istable(state, -1) && lua_rawequal(state, -1, index);
    lua_pop(state, 1);
    return is;
}

// Pushes what scripts see of a class.
void pushSeen(lua_State* state, int meta) {
    // Made once for each class: a second pass would wrap writeField in another writeField.
    getRaw(state, meta, seenKey);
    if (!lua_isnil(state, -1)) return;
    lua_pop(state, 1);
    lua_newtable(state);
    const int seen = lua_gettop(state);
    lua_newtable(state);
    // With false here getmetatable tells scripts nothing and setmetatable fails.
    lua_pushboolean(state, false);
    lua_setfield(state, -2, "__metatable");
    lua_setmetatable(state, seen);

    // Static functions ask the registry which class they are called on.
    lua_pushvalue(state, seen);
    lua_pushvalue(state, meta);
    lua_rawget(state, LUA_REGISTRYINDEX);
    lua_rawset(state, LUA_REGISTRYINDEX);

    lua_pushvalue(state, seen);
    lua_pushcclosure(state, readField, 1);
    setRaw(state, meta, "__index");
    getRaw(state, meta, "__newindex");
    lua_pushcclosure(state, writeField, 1);
    setRaw(state, meta, "__newindex");
    lua_pushboolean(state, false);
    setRaw(state, meta, "__metatable");
    lua_pushvalue(state, seen);
    setRaw(state, meta, seenKey);
}

void copySeen(lua_State* state, int from, int to);

// Class:new(...) and Class(...) do what Class:create(...) does. An object ends when nobody holds it any more,
// however it was made: delete() is there for those who write it.
void addMakers(lua_State* state, int seen) {
    // Raw, so that an inherited create does not count.
    getRaw(state, seen, "create");
    if (!lua_isfunction(state, -1)) return lua_pop(state, 1);
    for (const char* name : {"new", "new_local"}) {
        lua_pushvalue(state, -1);
        setRaw(state, seen, name);
    }
    lua_getmetatable(state, seen);
    lua_insert(state, -2);
    // Lua passes the called class as the first argument, just as Class:create(...) does, so the
    // same function fits.
    setRaw(state, lua_gettop(state) - 1, "__call");
    lua_pop(state, 1);
    lua_pushcfunction(state, [](lua_State*) { return 0; });
    setRaw(state, seen, "delete");
}

// copySeen has to come before addMakers, which looks for the create that it brings. The base
// class's table may still be empty when it is linked; lookups reach it later.
void updateSeen(lua_State* state, int meta) {
    pushSeen(state, meta);
    const int seen = lua_gettop(state);
    copySeen(state, meta, seen);
    addMakers(state, seen);
    if (lua_getmetatable(state, meta)) {  // the base class
        lua_getmetatable(state, seen);
        pushSeen(state, seen + 1);
        lua_setfield(state, seen + 2, "__index");
    }
    lua_settop(state, seen - 1);
}

// A table that is already there under this name is added to, not replaced, so that several modules
// can share it. The result stays on the stack for the caller to store.
void pushSeenModule(lua_State* state, int module, int name, int owner) {
    lua_pushvalue(state, name);
    lua_rawget(state, owner);
    if (!lua_istable(state, -1)) {
        lua_pop(state, 1);
        lua_newtable(state);
    }
    copySeen(state, module, lua_gettop(state));
}

// These names are kept from scripts as the generator made them: addMakers and openScriptModule put
// their own delete and tolua there.
bool isInternal(const std::string& name) {
    return name[0] == '.' || name.compare(0, 2, "__") == 0 || name == "delete" || name == "tolua";
}

// The native function runs in this call's frame, with the script's arguments in place. Its results
// wait on the stack while the checks compare the tallies with those from before; an error from a
// check takes their place.
int callTallied(lua_State* state) {
    const size_t objects = Tally::objects, letters = Tally::letters;
    const int results = lua_tocfunction(state, lua_upvalueindex(1))(state);
    checkTally(state, objects, letters);
    checkMemory(state);
    return results;
}

void copySeen(lua_State* state, int from, int to) {
    lua_pushnil(state);
    const int name = lua_gettop(state), value = name + 1;
    for (; lua_next(state, from); lua_settop(state, name)) {
        // The type is asked first: lua_tostring would change a number key in place and confuse
        // lua_next.
        if (lua_type(state, name) != LUA_TSTRING || isInternal(lua_tostring(state, name))) continue;
        lua_pushvalue(state, name);
        if (lua_iscfunction(state, value) && !lua_getupvalue(state, value, 1))
            pushTallied(state, lua_tocfunction(state, value));
        else if (!lua_istable(state, value))
            lua_pushvalue(state, value);
        else if (isMetatable(state, value))
            pushSeen(state, value);
        else
            pushSeenModule(state, value, name, to);
        lua_rawset(state, to);
    }
}

// Also of types that are only handed on and stand in no module.
void hideMetatables(lua_State* state) {
    lua_newtable(state);  // hiding adds to the registry, which must not change on the way through
    const int found = lua_gettop(state);
    for (lua_pushnil(state); lua_next(state, LUA_REGISTRYINDEX); lua_pop(state, 1)) {
        if (!lua_istable(state, -2) || !isMetatable(state, found + 1)) continue;
        lua_pushvalue(state, -2);
        lua_rawseti(state, found, static_cast<int>(lua_objlen(state, found)) + 1);
    }
    for (int i = static_cast<int>(lua_objlen(state, found)); i > 0; --i) {
        lua_rawgeti(state, found, i);
        updateSeen(state, found + 1);
        lua_settop(state, found);
    }
    lua_pop(state, 1);
}

int typeOf(lua_State* state) {
    luaL_checkany(state, 1);
    lua_pushstring(state, luaL_typename(state, 1));
    // Userdata gives the name that its metatable is registered under, or nil when the registry has
    // none for it.
    if (!lua_isuserdata(state, 1) || !lua_getmetatable(state, 1)) return 1;
    lua_rawget(state, LUA_REGISTRYINDEX);
    return 1;
}

// tolua.cast(object, "Type"): nil unless it is one.
int cast(lua_State* state) {
    Object* object = toObject(state, 1);
    const char* type = luaL_checkstring(state, 2);
    pushObject(state, object && isScriptType(*object, type) ? object : nullptr, type);
    return 1;
}

constexpr luaL_Reg library[] = {{"type", typeOf}, {"cast", cast}, {nullptr, nullptr}};

}  // namespace

// `function` must not use upvalues of its own: their indices would reach those of callTallied.
void pushTallied(lua_State* state, lua_CFunction function) {
    lua_pushcfunction(state, function);
    lua_pushcclosure(state, callTallied, 1);
}

void openScriptModule(lua_State* state, lua_CFunction open) {
    const int globals = lua_gettop(state) + 1, module = globals + 1;
    lua_pushvalue(state, LUA_GLOBALSINDEX);
    lua_newtable(state);
    lua_pushvalue(state, module);
    lua_replace(state, LUA_GLOBALSINDEX);
    lua_pushcfunction(state, open);
    // Protected, so that the real globals return also after a failure. The message stays on top
    // and is raised again once they are back.
    const int status = lua_pcall(state, 0, 0, 0);
    lua_pushvalue(state, globals);
    lua_replace(state, LUA_GLOBALSINDEX);
    if (status != 0) lua_error(state);

    copySeen(state, module, globals);
    hideMetatables(state);
    lua_newtable(state);
    luaL_register(state, nullptr, library);
    setRaw(state, globals, "tolua");
    lua_settop(state, globals - 1);
}

}  // namespace engine
