#pragma once
// The bound classes by their names in scripts, so that an object arrives as what it really is.

#include <typeindex>

#include "engine/base/object.h"

namespace engine {

struct ScriptType {
    const char* name;
    std::type_index exact;
    bool (*holds)(const Object&);
};
void addScriptType(const ScriptType& type);

// Once for each bound class that has Object as its first base. The name is kept, not copied.
template <class T>
void addScriptType(const char* name) {
    addScriptType(
        {name, typeid(T), [](const Object& object) { return dynamic_cast<const T*>(&object) != nullptr; }});
}

// The object's own class when it is bound, else `declared`; "Object" when that is empty.
const char* scriptTypeOf(const Object& object, const char* declared);
bool isScriptType(const Object& object, const char* type);

}  // namespace engine
