#pragma once
// What the guild's rules say about its guards and games: a script that its makers may change at any time.
// Whatever it leaves out has a value here.

#include <string>
#include <vector>

#include "engine/script/script_value.h"

// Defines the functions and tables below; each page does so when it opens. False without any.
bool runGuildRules();

// Results that are missing give what the caller offers: guildRule("...")[1].integer(2).
engine::ScriptResult guildRule(const char* function, engine::ScriptArguments arguments = {}, int results = 1);

// The texts of a table in its own order, whatever their keys.
std::vector<std::string> guildRuleTexts(const char* table);
// Empty where no text stands under that key.
std::string guildRuleText(const char* table, int key);
