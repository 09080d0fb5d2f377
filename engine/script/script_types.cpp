#include "engine/script/script_types.h"

#include <cstring>
#include <typeindex>
#include <unordered_map>

#include "engine/script/bindings/engine.h"

namespace engine {
namespace {

struct Type {
    const char* name;
    std::type_index exact;
    bool (*holds)(const Object*);
};

template <class T>
Type bound(const char* name) {
    return {name, typeid(T), [](const Object* object) { return dynamic_cast<const T*>(object) != nullptr; }};
}

const std::vector<Type>& types() {
    static const std::vector<Type> all = {
        bound<Object>("Object"),
        bound<Node>("Node"),
        bound<Scene>("Scene"),
        bound<Layer>("Layer"),
        bound<ColourLayer>("ColourLayer"),
        bound<ScriptLayer>("ScriptLayer"),
        bound<Texture>("Texture"),
        bound<SpriteFrame>("SpriteFrame"),
        bound<Sprite>("Sprite"),
        bound<Label>("Label"),
        bound<BitmapLabel>("BitmapLabel"),
        bound<ParticleSystem>("ParticleSystem"),
        bound<Animation>("Animation"),
        bound<NineSlice>("NineSlice"),
        bound<ProgressBar>("ProgressBar"),
        bound<MenuItem>("MenuItem"),
        bound<ToggleItem>("ToggleItem"),
        bound<Menu>("Menu"),
        bound<Control>("Control"),
        bound<ControlButton>("ControlButton"),
        bound<Stepper>("Stepper"),
        bound<EditBox>("EditBox"),
        bound<ScrollView>("ScrollView"),
        bound<TableCell>("TableCell"),
        bound<TableView>("TableView"),
        bound<LayoutAnimations>("LayoutAnimations"),
        bound<HttpRequest>("HttpRequest"),
        bound<Action>("Action"),
        bound<TimedAction>("TimedAction"),
    };
    return all;
}

}  // namespace

const char* scriptTypeOf(const Object& object, const char* declared) {
    static const auto exact = [] {
        std::unordered_map<std::type_index, const char*> names;
        for (const Type& type : types()) names.emplace(type.exact, type.name);
        return names;
    }();
    const auto found = exact.find(typeid(object));
    if (found != exact.end()) return found->second;
    return *declared ? declared : "Object";
}

bool isScriptType(const Object& object, const char* name) {
    for (const Type& type : types())
        if (std::strcmp(type.name, name) == 0) return type.holds(&object);
    return false;
}

}  // namespace engine
