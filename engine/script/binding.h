#pragma once
// What generated bindings are compiled with: conversions that the generator does not know of itself.

#include <tolua++.h>

#include <memory>
#include <string>

#include "engine/script/script_limits.h"
#include "engine/script/script_objects.h"
#include "engine/script/script_types.h"
#include "engine/script/script_value.h"

namespace engine {

// A script's function, for as long as the call's arguments are being read.
struct FunctionArgument {
    ScriptFunction function;
    operator ScriptFunction*() { return &function; }
};
inline FunctionArgument toFunction(lua_State* state, int index, void*) {
    return {ScriptFunction(state, index)};
}
inline int isFunction(lua_State* state, int index, const char*, int optional, tolua_Error* error) {
    if (lua_isfunction(state, index) || (optional && lua_isnoneornil(state, index))) return 1;
    *error = {index, 0, "function"};
    return 0;
}

// Scripts see enumerations as numbers.
struct EnumArgument {
    int number;
    template <class Enum>
    operator Enum*() {
        static_assert(sizeof(Enum) == sizeof(int));
        return reinterpret_cast<Enum*>(&number);
    }
};
inline EnumArgument toEnum(lua_State* state, int index, void*) {
    return {static_cast<int>(lua_tointeger(state, index))};
}
inline int isEnum(lua_State* state, int index, const char*, int optional, tolua_Error* error) {
    return tolua_isnumber(state, index, optional, error);
}

inline int isObject(lua_State* state, int index, const char* type, int optional, tolua_Error* error) {
    if (optional || !lua_isnoneornil(state, index))
        return tolua_isusertype(state, index, type, optional, error);
    *error = {index, 0, type};
    return 0;
}

// A static function may be called on an object as well as on its class.
inline int isClassOrObject(lua_State* state, int index, const char* type, int optional, tolua_Error* error) {
    return tolua_isusertable(state, index, type, optional, error) || isObject(state, index, type, 0, error);
}

// Where a number may be missing, nil reads as 0.
inline int isNumber(lua_State* state, int index, int optional, tolua_Error* error) {
    return (optional && lua_isnil(state, index)) || tolua_isnumber(state, index, optional, error);
}

// The generator hands over a copy of its own.
inline void pushValue(lua_State* state, void* value, const char*) {
    std::unique_ptr<ScriptValue>(static_cast<ScriptValue*>(value))->push(state);
}
template <class T>
ScriptValue::List listOf(const T& objects) {
    ScriptValue::List list;
    for (const auto& object : objects) list.emplace_back(static_cast<Object*>(object));
    return list;
}

// Texts are bytes: zeros pass.
inline std::string readText(lua_State* state, int index, const char* otherwise) {
    size_t length = 0;
    const char* bytes = lua_tolstring(state, index, &length);
    spendNativeWork(state, length / 16);
    return bytes ? std::string(bytes, length) : std::string(otherwise ? otherwise : "");
}
inline std::string toText(lua_State* state, int index, const char* otherwise) {
    checkText(state, lua_objlen(state, index));
    return readText(state, index, otherwise);
}

// What is only passed on, and may be longer than any text that is shown.
using ScriptBytes = std::string;
struct BytesArgument {
    ScriptBytes bytes;
    operator ScriptBytes*() { return &bytes; }
};
inline BytesArgument toBytes(lua_State* state, int index, void*) { return {readText(state, index, nullptr)}; }
inline int isBytes(lua_State* state, int index, const char*, int optional, tolua_Error* error) {
    return tolua_isstring(state, index, optional, error);
}

}  // namespace engine

// After pushValue() there is nothing to register.
#define tolua_register_gc(state, index) (lua_isuserdata(state, index) ? tolua_register_gc(state, index) : 0)
#undef tolua_pushcppstring
// The generator writes a cast to const char* before `text`, which binds to the member call's result.
#define tolua_pushcppstring(state, text) lua_pushlstring(state, text.data(), size_t(text.size()))
#define tolua_tocppstring engine::toText
#define tolua_isusertable engine::isClassOrObject
#define tolua_isnumber engine::isNumber
