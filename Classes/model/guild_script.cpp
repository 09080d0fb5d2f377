/*
 * Runs the guild script through the client config and passes calls and table lookups on to the
 * script engine.
 */
#include "Classes/model/guild_script.h"

#include "Classes/config/client_config.h"
#include "engine/script/script_engine.h"

bool runGuildRules() {
    constexpr int row = 17;
    return runClientConfig(row);
}

engine::ScriptResult guildRule(const char* function, engine::ScriptArguments arguments, int results) {
    // An undefined function gives an empty result, so the caller's own defaults apply.
    if (!engine::scripts().isFunction(function)) return {};
    return engine::scripts().call(function, arguments, results);
}

std::vector<std::string> guildRuleTexts(const char* table) { return engine::scripts().texts(table); }

std::string guildRuleText(const char* table, int key) { return engine::scripts().entry(table, key).text(); }
