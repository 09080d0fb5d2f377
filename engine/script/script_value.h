#pragma once
// What native code and scripts hand each other: arguments, results, and functions kept for later.

#include <functional>
#include <initializer_list>
#include <memory>
#include <string>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/base/object.h"

struct lua_State;

namespace engine {

class Node;
class ScriptFunction;
struct ScriptReference;

// An object with the name of the type that the script is to see (empty: its own); null arrives as nil.
struct ScriptObject {
    Ref<Object> object;
    std::string type;
};

// Handed over as the value of that global, "Table.field" included.
struct ScriptGlobal {
    std::string name;
};

// Enumerations too: scripts see them as numbers.
template <class T>
inline constexpr bool isScriptNumber = std::is_enum_v<T> ||
                                       (std::is_arithmetic_v<T> && !std::is_same_v<T, bool>);

class ScriptValue {
  public:
    using List = std::vector<ScriptValue>;

    ScriptValue();
    ScriptValue(bool value);
    ScriptValue(double number);
    template <class T, class = std::enable_if_t<isScriptNumber<T>>>
    ScriptValue(T number) : ScriptValue(static_cast<double>(number)) {}
    ScriptValue(const char* text);
    // Bytes: zeros pass.
    ScriptValue(std::string bytes);
    ScriptValue(Object* object, std::string type = {});
    ScriptValue(ScriptGlobal global);
    ScriptValue(const ScriptFunction& function);
    ScriptValue(Size size);
    // For native data that scripts only pass on.
    explicit ScriptValue(void* data);
    ScriptValue(List list);
    // Not in here: half of all files would compile them.
    ScriptValue(const ScriptValue& other);
    ScriptValue(ScriptValue&& other) noexcept;
    ScriptValue& operator=(const ScriptValue& other);
    ScriptValue& operator=(ScriptValue&& other) noexcept;
    ~ScriptValue();

    bool isNil() const { return value_.index() == 0; }
    // Each gives `otherwise` when the value is of another kind.
    double number(double otherwise = 0) const;
    // Cut towards zero.
    int integer(int otherwise = 0) const;
    bool truth(bool otherwise = false) const;
    std::string text(const std::string& otherwise = {}) const;
    Object* object() const;
    Size size() const;
    void* data() const;
    // A number as integer, a boolean as 0 or 1: what event handlers answer.
    int answer(int otherwise = 0) const;
    // The entries 1, 2, ... of a table; tables within it are nil.
    List list() const;

    void push(lua_State* state) const;
    static ScriptValue read(lua_State* state, int index);

  private:
    template <class T>
    T as(const T& otherwise) const;
    std::variant<std::monostate, bool, double, std::string, ScriptObject, ScriptGlobal,
                 std::shared_ptr<const ScriptFunction>, void*, Size, List>
        value_;
};

using ScriptArguments = std::initializer_list<ScriptValue>;

// Nothing but nil when the function is missing or failed.
class ScriptResult {
  public:
    ScriptResult() = default;
    explicit ScriptResult(ScriptValue::List values) : succeeded_(true), values_(std::move(values)) {}
    bool succeeded() const { return succeeded_; }
    const ScriptValue& operator[](size_t index) const;
    const ScriptValue* operator->() const { return &(*this)[0]; }
    // The first result as a native callback gives it back: 0, false or null without one.
    template <class T>
    T as() const {
        if constexpr (std::is_pointer_v<T>)
            return dynamic_cast<T>((*this)->object());
        else if constexpr (std::is_same_v<T, bool>)
            return (*this)->answer() != 0;
        else if constexpr (!std::is_void_v<T>)
            return static_cast<T>((*this)->number());
    }

  private:
    bool succeeded_ = false;
    ScriptValue::List values_;
};

// A script's function, kept until the last copy ends, or until no script can reach the node that calls it.
// Does nothing once the scripts are shut down, or after a call that ran without end: as a timer it would
// freeze the game again and again.
class ScriptFunction {
  public:
    ScriptFunction() = default;
    // The function at that place of the stack; none when something else stands there. Handed to a node's own
    // function, it is the node that calls it.
    ScriptFunction(lua_State* state, int index);

    explicit operator bool() const;
    // Says which node calls it. Mostly the function itself knows the node: see script_islands.h.
    void endWith(Node* caller) const;
    bool endsWith(const Node* caller) const;
    // The same function of the script, also when it was handed over twice.
    friend bool operator==(const ScriptFunction& a, const ScriptFunction& b);
    ScriptResult operator()(ScriptArguments arguments = {}, int results = 1) const;
    void push(lua_State* state) const;
    // Where native code takes a callback, a script's function serves: the arguments arrive as they are.
    template <class Result, class... Arguments>
    operator std::function<Result(Arguments...)>() const {
        if (!*this) return nullptr;
        return [function = *this](Arguments... arguments) {
            return static_cast<Result>(
                function({ScriptValue(arguments)...}, !std::is_void_v<Result>).template as<Result>());
        };
    }

  private:
    std::shared_ptr<ScriptReference> reference_;
};

}  // namespace engine
