#pragma once
// Screens by name: the one way to a screen for whoever does not know its class, be it the game's core, a
// script or scripted play.

#include <functional>
#include <string>

#include "engine/script/script_value.h"

namespace engine {

// What a screen needs to know when it opens. Things are told by their id.
using ScreenArguments = ScriptValue::List;

// It is up to the screen whether it takes the place of the running scene or lies down on it.
void addScreen(const std::string& name, std::function<void(const ScreenArguments&)> open);
// False when no screen has that name.
bool openScreen(const std::string& name, const ScreenArguments& arguments = {});
// Nil where fewer were given.
const ScriptValue& argumentAt(const ScreenArguments& arguments, size_t index);

}  // namespace engine
