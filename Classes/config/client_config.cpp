/*
 * Runs scripts kept as text in the rows of a table, and asks their functions for a text or a
 * number. Whatever fails on the way leads to the caller's own default.
 */
#include "Classes/config/client_config.h"

#include "Classes/config/json_config.h"
#include "engine/script/script_engine.h"

bool runClientConfig(int row) {
    const Json::Value& table = JsonConfig::instance()->readJsonConfig("client_config", true);
    const std::string script = cellText(tableRow(table, row), "u");
    return !script.empty() && engine::scripts().runText(script, "client_config " + std::to_string(row));
}

std::string clientConfigText(int row, const char* function, const std::string& otherwise,
                             engine::ScriptArguments arguments) {
    // The row runs anew at each call, and before the lookup, so that a function it defines can be
    // found.
    if (!runClientConfig(row) || !engine::scripts().isFunction(function)) return otherwise;
    return engine::scripts().call(function, arguments)->text(otherwise);
}

int clientConfigNumber(int row, const char* function, int otherwise, engine::ScriptArguments arguments) {
    if (!runClientConfig(row) || !engine::scripts().isFunction(function)) return otherwise;
    return engine::scripts().call(function, arguments)->integer(otherwise);
}
