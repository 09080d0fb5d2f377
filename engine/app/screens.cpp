/*
 * Keeps a table from screen names to the functions that open them, filled by addScreen() and read
 * by openScreen().
 */
#include "engine/app/screens.h"

#include <map>

#include "engine/app/screen_names.h"
#include "engine/base/log.h"

namespace engine {
namespace {

// Made on first use, so addScreen() may be called from static initialisers in whatever order they
// run.
auto& screens() {
    static std::map<std::string, std::function<void(const ScreenArguments&)>> shared;
    return shared;
}

}  // namespace

void addScreen(const std::string& name, std::function<void(const ScreenArguments&)> open) {
    // A name added twice keeps the later function.
    screens()[name] = std::move(open);
}

std::vector<std::string> screenNames() {
    std::vector<std::string> names;
    for (const auto& [name, open] : screens()) names.push_back(name);
    return names;
}

bool openScreen(const std::string& name, const ScreenArguments& arguments) {
    const auto found = screens().find(name);
    if (found == screens().end()) {
        log("no such screen: " + name);
        return false;
    }
    found->second(arguments);
    return true;
}

const ScriptValue& argumentAt(const ScreenArguments& arguments, size_t index) {
    // Static, because a reference to it is returned.
    static const ScriptValue nothing;
    return index < arguments.size() ? arguments[index] : nothing;
}

}  // namespace engine
