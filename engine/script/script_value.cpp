/*
 * Carries values between native code and the Lua stack. ScriptValue::read turns one stack place
 * into a variant and push does the reverse; readList and pushList call back into them for the
 * entries of a table. A ScriptFunction is a number in Lua's registry behind a pointer that its
 * copies share, so what is noted for one copy, such as the calling node or that it ran too long,
 * holds for the others. Its calls go through scripts().call.
 */
#include "engine/script/script_value.h"

#include <cmath>
#include <limits>

#include "engine/scene/node.h"
#include "engine/script/script_engine.h"
#include "engine/script/script_islands.h"
#include "engine/script/script_limits.h"
#include "engine/script/script_objects.h"

namespace engine {
namespace {

template <class... Cases>
struct Overloaded : Cases... {
    using Cases::operator()...;
};
template <class... Cases>
Overloaded(Cases...) -> Overloaded<Cases...>;

// Leaves one value on the stack, nil if the path breaks off. For "Table.field" the first round
// takes the bytes 0 to 5 and leaves that table, the second takes 6 to 11 and leaves the field. The
// raw reads run no metamethods.
void pushGlobalValue(lua_State* state, const std::string& name) {
    lua_pushvalue(state, LUA_GLOBALSINDEX);
    for (size_t begin = 0; begin <= name.size() && lua_istable(state, -1);) {
        const size_t end = std::min(name.find('.', begin), name.size());
        lua_pushlstring(state, name.data() + begin, end - begin);
        lua_rawget(state, -2);
        lua_remove(state, -2);
        begin = end + 1;
        // Without this, a number in place of `Table` would end the loop and pass for the value of
        // the field.
        if (begin <= name.size() && !lua_istable(state, -1)) {
            lua_pop(state, 1);
            lua_pushnil(state);
        }
    }
}

void pushList(lua_State* state, const ScriptValue::List& list) {
    lua_createtable(state, static_cast<int>(list.size()), 0);
    for (size_t i = 0; i < list.size(); ++i) {
        list[i].push(state);
        lua_rawseti(state, -2, static_cast<int>(i + 1));
    }
}

// One text in many places of a table takes its memory once in the script, but here for each.
constexpr size_t longestList = 10000;
constexpr size_t mostTextInLists = 1 << 20;

ScriptValue::List readList(lua_State* state, int index) {
    ScriptValue::List list;
    const size_t length = std::min(lua_objlen(state, index), longestList);
    for (size_t i = 1, text = 0; i <= length; ++i) {
        lua_rawgeti(state, index, static_cast<int>(i));
        if (lua_type(state, -1) == LUA_TSTRING) text += lua_objlen(state, -1);
        // Looked at before the copy is made: one string of 600000 bytes in two places counts
        // 1200000 and is refused at the second.
        if (text > mostTextInLists) luaL_error(state, "list too long");
        // Tables can contain themselves.
        list.push_back(lua_istable(state, -1) ? ScriptValue() : ScriptValue::read(state, lua_gettop(state)));
        lua_pop(state, 1);
    }
    return list;
}

}  // namespace

ScriptValue::ScriptValue() = default;
ScriptValue::ScriptValue(bool value) : value_(value) {}
ScriptValue::ScriptValue(double number) : value_(number) {}
ScriptValue::ScriptValue(const char* text) : value_(std::string(text)) {}
ScriptValue::ScriptValue(std::string bytes) : value_(std::move(bytes)) {}
ScriptValue::ScriptValue(Object* object, std::string type) : value_(ScriptObject{object, std::move(type)}) {}
ScriptValue::ScriptValue(ScriptGlobal global) : value_(std::move(global)) {}
// The variant holds a pointer because ScriptFunction is still incomplete where the variant is
// declared. The copy shares the registry reference of the original.
ScriptValue::ScriptValue(const ScriptFunction& function)
    : value_(std::make_shared<const ScriptFunction>(function)) {}
ScriptValue::ScriptValue(Size size) : value_(size) {}
ScriptValue::ScriptValue(void* data) : value_(data) {}
ScriptValue::ScriptValue(List list) : value_(std::move(list)) {}
ScriptValue::ScriptValue(const ScriptValue&) = default;
ScriptValue::ScriptValue(ScriptValue&&) noexcept = default;
ScriptValue& ScriptValue::operator=(const ScriptValue&) = default;
ScriptValue& ScriptValue::operator=(ScriptValue&&) noexcept = default;
ScriptValue::~ScriptValue() = default;

template <class T>
T ScriptValue::as(const T& otherwise) const {
    // The kind must match exactly: a number asked for as text gives `otherwise`, not its digits.
    const T* held = std::get_if<T>(&value_);
    return held ? *held : otherwise;
}

double ScriptValue::number(double otherwise) const { return as(otherwise); }
bool ScriptValue::truth(bool otherwise) const { return as(otherwise); }
std::string ScriptValue::text(const std::string& otherwise) const { return as(otherwise); }
Size ScriptValue::size() const { return as(Size()); }
void* ScriptValue::data() const { return as<void*>(nullptr); }

int ScriptValue::integer(int otherwise) const {
    const double* held = std::get_if<double>(&value_);
    if (!held || std::isnan(*held)) return otherwise;
    using Limits = std::numeric_limits<int>;
    // Casting a double beyond the range of int is undefined, so it is clamped first: 3e9 gives
    // 2147483647, and -2.9 gives -2. NaN would pass the clamp, hence the test above.
    return static_cast<int>(std::clamp<double>(*held, Limits::min(), Limits::max()));
}

Object* ScriptValue::object() const {
    const ScriptObject* held = std::get_if<ScriptObject>(&value_);
    return held ? held->object : nullptr;
}

int ScriptValue::answer(int otherwise) const {
    const bool* truth = std::get_if<bool>(&value_);
    // `true` gives 1 and 2.7 gives 2. ScriptResult::as<bool> builds on this, so a handler that
    // answers 0 says no, though 0 counts as true in Lua.
    return truth ? *truth : integer(otherwise);
}

ScriptValue::List ScriptValue::list() const { return as<List>({}); }

void ScriptValue::push(lua_State* state) const {
    luaL_checkstack(state, 4, "too many values");
    std::visit(
        Overloaded{
            [&](std::monostate) { lua_pushnil(state); }, [&](bool value) { lua_pushboolean(state, value); },
            [&](double value) { lua_pushnumber(state, value); },
            [&](const std::string& value) { lua_pushlstring(state, value.data(), value.size()); },
            [&](const ScriptObject& value) { pushObject(state, value.object.get(), value.type.c_str()); },
            [&](const ScriptGlobal& value) { pushGlobalValue(state, value.name); },
            [&](const std::shared_ptr<const ScriptFunction>& value) { value->push(state); },
            [&](void* value) { lua_pushlightuserdata(state, value); },
            [&](Size value) { pushSize(state, value); }, [&](const List& value) { pushList(state, value); }},
        value_);
}

ScriptValue ScriptValue::read(lua_State* state, int index) {
    switch (lua_type(state, index)) {
        case LUA_TBOOLEAN:
            // Compared to make it a bool: the int from lua_toboolean would pick the constructor
            // for numbers, and `true` would arrive as 1.
            return lua_toboolean(state, index) != 0;
        case LUA_TNUMBER:
            return lua_tonumber(state, index);
        case LUA_TSTRING: {
            size_t length = 0;
            const char* bytes = lua_tolstring(state, index, &length);
            checkText(state, length);
            return std::string(bytes, length);
        }
        case LUA_TFUNCTION:
            return ScriptFunction(state, index);
        case LUA_TTABLE:
            return readList(state, index);
        case LUA_TLIGHTUSERDATA:
            return ScriptValue(lua_touserdata(state, index));
        case LUA_TUSERDATA:
            if (const Size* size = toSize(state, index)) return *size;
            return toObject(state, index);
        default:
            return {};
    }
}

const ScriptValue& ScriptResult::operator[](size_t index) const {
    static const ScriptValue nil;
    // Asking beyond the results is allowed: a failed call has none, and operator-> still reads
    // entry 0.
    return index < values_.size() ? values_[index] : nil;
}

ScriptFunction::operator bool() const { return reference_ && !reference_->state.expired(); }

void ScriptFunction::endWith(Node* caller) const {
    if (!reference_) return;
    reference_->caller = caller;
    reference_->hasCaller = caller != nullptr;
}

bool ScriptFunction::endsWith(const Node* caller) const {
    return reference_ && reference_->caller.get() == caller;
}

ScriptFunction::ScriptFunction(lua_State* state, int index) {
    if (!lua_isfunction(state, index)) return;
    // luaL_ref takes the value off the stack, so it gets a copy. Its place in the registry keeps
    // the function from being collected.
    lua_pushvalue(state, index);
    const int number = luaL_ref(state, LUA_REGISTRYINDEX);
    reference_ = std::make_shared<ScriptReference>(scripts().shared(), number);
    constexpr int self = 1;
    // In a call of a node's own function, place 1 holds the node. Anything but a node there makes
    // the caller null.
    endWith(dynamic_cast<Node*>(toObject(state, self)));
}

void ScriptFunction::push(lua_State* state) const {
    if (*this)
        lua_rawgeti(state, LUA_REGISTRYINDEX, reference_->number);
    else
        lua_pushnil(state);
}

// Compares the functions themselves, since each handover gets its own number in the registry. Two
// empty ones are equal, as both push nil.
bool operator==(const ScriptFunction& a, const ScriptFunction& b) {
    lua_State* state = scripts().state();
    a.push(state);
    b.push(state);
    const bool same = lua_rawequal(state, -1, -2);
    lua_pop(state, 2);
    return same;
}

ScriptResult ScriptFunction::operator()(ScriptArguments arguments, int results) const {
    if (!reference_ || reference_->overran) return {};
    const std::shared_ptr<ScriptReference> held = reference_;  // the script may replace its handler
    ScriptResult result = scripts().call(*this, arguments, results);
    // A plain error leaves the function callable; a failed call that overran blocks it, and its
    // copies as well.
    held->overran = !result.succeeded() && scriptOverran();
    return result;
}

}  // namespace engine
