/*
 * Keeps two maps that addScriptType fills: scriptTypeOf goes from an object's exact class to its
 * name, isScriptType from a name to a cast test, which subclasses pass too.
 */
#include "engine/script/script_types.h"

#include <string_view>
#include <unordered_map>

namespace engine {
namespace {

struct Types {
    std::unordered_map<std::type_index, const char*> names;
    std::unordered_map<std::string_view, bool (*)(const Object&)> checks;
};

Types& types() {
    static Types known;
    return known;
}

}  // namespace

void addScriptType(const ScriptType& type) {
    // emplace leaves an existing entry alone, so the first registration of a class or name wins.
    types().names.emplace(type.exact, type.name);
    types().checks.emplace(type.name, type.holds);
}

const char* scriptTypeOf(const Object& object, const char* declared) {
    const auto found = types().names.find(typeid(object));
    if (found != types().names.end()) return found->second;
    return *declared ? declared : "Object";
}

bool isScriptType(const Object& object, const char* name) {
    const auto found = types().checks.find(name);
    return found != types().checks.end() && found->second(object);
}

}  // namespace engine
