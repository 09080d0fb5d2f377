#pragma once
// The one folder that scripts write to: copies of the game's files, under names of their own.

#include <string>

#include "engine/script/script_value.h"

// The copy's path; nil when nothing was copied. A script that fills the device ends.
engine::ScriptValue copyAsset(const std::string& source, const std::string& destination, lua_State* script);

void removeCopies();
