#pragma once
// Screens by name, for scripted play: also those that the game has no way into.

#include <functional>
#include <string>

namespace engine {

class Scene;

void addScreen(const std::string& name, std::function<Scene*()> create);
// Null when no screen has that name.
Scene* createScreen(const std::string& name);

}  // namespace engine
