/*
 * Asks a script function whether the world boss raid is open and when that changes; lacking its
 * rules or that function, it counts as open.
 */
#include "Classes/model/boss_raid.h"

#include "Classes/config/client_config.h"
#include "Classes/script/qx_lua_call_cpp.h"
#include "engine/script/script_engine.h"

BossRaid bossRaid() {
    constexpr char isOpen[] = "CheckWorldBossOpen";
    if (!runClientConfig(BossRaid::rules) || !engine::scripts().isFunction(isOpen)) return {};
    const auto answer = engine::scripts().call(isOpen, {QXLuaCallCpp::getTodaySeconds(), false}, 2);
    return {answer[1].truth(), Countdown(answer[0].integer())};
}
