#pragma once
// Rules that the game's makers may change at any time: the rows of "client_config" hold scripts.

#include <string>

#include "engine/script/script_value.h"

// The row with what things cost.
constexpr int priceRules = 1;

// Runs the script of a row, which defines the functions that are called afterwards. False without one.
bool runClientConfig(int row);

// What the function of a row's script answers; `otherwise` when there is none.
std::string clientConfigText(int row, const char* function, const std::string& otherwise,
                             engine::ScriptArguments arguments = {});
// The same for a price or another number.
int clientConfigNumber(int row, const char* function, int otherwise, engine::ScriptArguments arguments = {});
