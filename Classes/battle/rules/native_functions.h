#pragma once
// Plain functions as the entries of a script's library: arguments are checked and read, results handed back.
// The first argument of a script's call is the library itself.
//   bool armyExist(Battle& battle, int scriptId);   {"ArmyExist", scriptFunction<armyExist>}

#include <array>
#include <lua.hpp>
#include <string>
#include <tuple>
#include <utility>

#include "Classes/battle/rules/battle.h"
#include "engine/script/script_limits.h"

namespace native {

// Cut towards zero; what no integer can hold reads as the nearest one.
inline int toInteger(double number) {
    constexpr double most = 2147483647;
    return number != number ? 0 : static_cast<int>(std::min(std::max(number, -most), most));
}

inline std::string toText(lua_State* state, int index) {
    engine::checkText(state, lua_objlen(state, index));
    return luaL_checkstring(state, index);
}

// An argument that scripts pass, or not, and nobody reads.
struct Ignored {};

template <class T>
T read(lua_State* state, int index) {
    if constexpr (std::is_same_v<T, Ignored>)
        return {};
    else if constexpr (std::is_same_v<T, int>)
        return toInteger(luaL_checknumber(state, index));
    else if constexpr (std::is_same_v<T, float>)
        return static_cast<float>(luaL_checknumber(state, index));
    else if constexpr (std::is_same_v<T, std::string>)
        return toText(state, index);
    else
        return lua_isstring(state, index) ? T(toText(state, index)) : T();
}

inline int push(lua_State* state, bool value) { return lua_pushboolean(state, value), 1; }
inline int push(lua_State* state, int value) { return lua_pushnumber(state, value), 1; }
inline int push(lua_State* state, const std::string& text) {
    return lua_pushlstring(state, text.data(), text.size()), 1;
}
inline int push(lua_State* state, Vec2 point) {
    lua_pushnumber(state, point.x);
    lua_pushnumber(state, point.y);
    return 2;
}
template <size_t Count>
int push(lua_State* state, const std::array<int, Count>& values) {
    for (const int value : values) lua_pushnumber(state, value);
    return Count;
}

// Whom a library acts on; null when there is nobody.
template <class Context>
Context* contextOf(lua_State* state);
template <>
inline Battle* contextOf(lua_State*) {
    return Battle::running();
}

template <class Result, class Context, class... Arguments, size_t... Index>
int call(Result (*function)(Context&, Arguments...), lua_State* state, std::index_sequence<Index...>) {
    constexpr int first = 2;
    // Braces read from left to right.
    std::tuple<Arguments...> arguments{read<Arguments>(state, first + static_cast<int>(Index))...};
    // The script may end it, but not while it speaks to it.
    const engine::Ref<Context> context = contextOf<Context>(state);
    if (!context) return 0;
    if constexpr (std::is_void_v<Result>) {
        function(*context, std::move(std::get<Index>(arguments))...);
        return 0;
    } else {
        return push(state, function(*context, std::move(std::get<Index>(arguments))...));
    }
}

template <class Result, class Context, class... Arguments>
int call(Result (*function)(Context&, Arguments...), lua_State* state) {
    return call(function, state, std::index_sequence_for<Arguments...>());
}

}  // namespace native

template <auto function>
int scriptFunction(lua_State* state) {
    return native::call(function, state);
}
