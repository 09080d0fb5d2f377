/*
 * Stands between the guild pages and the script engine: it runs one row of the client config,
 * calls rules by name and reads tables as lists of texts.
 */
#include "Classes/UI/guild_games/game_rules.h"

#include "Classes/config/client_config.h"
#include "engine/script/script_engine.h"

void defineGuildRules() {
    constexpr int row = 17;
    runClientConfig(row);
}

engine::ScriptResult guildRule(const char* function, engine::ScriptArguments arguments, int results) {
    // An unknown function gives an empty result, not a failed call.
    if (!engine::scripts().isFunction(function)) return {};
    return engine::scripts().call(function, arguments, results);
}

std::vector<std::string> guildTexts(const char* table) {
    std::vector<std::string> texts;
    for (const engine::ScriptValue& entry : engine::scripts().find(table).list())
        texts.push_back(entry.text());
    return texts;
}
