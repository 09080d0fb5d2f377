#include "engine/app/screens.h"

#include <map>

namespace engine {
namespace {

std::map<std::string, std::function<Scene*()>>& screens() {
    static std::map<std::string, std::function<Scene*()>> shared;
    return shared;
}

}  // namespace

void addScreen(const std::string& name, std::function<Scene*()> create) {
    screens()[name] = std::move(create);
}

Scene* createScreen(const std::string& name) {
    const auto found = screens().find(name);
    return found == screens().end() ? nullptr : found->second();
}

}  // namespace engine
