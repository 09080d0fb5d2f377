#include "Classes/config/qx_level_config.h"

#include <algorithm>

#include "Classes/config/json_config.h"
#include "Classes/model/mission_mgr.h"
#include "Classes/model/model_mgr.h"

namespace {

constexpr const char* neededTables[] = {
    "mission",      "vip_config",        "world_boss",       "wins_bonus",      "guild",
    "guild_title",  "guild_exp_get",     "guild_banquet",    "active",          "card_point_shop",
    "card_chip",    "gem_find_rmb",      "six_star_upgrade", "chapter",         "soldier",
    "battle_build", "lang_txt",          "soldier_descript", "chapter_ai_hero", "chapter_enemy_level",
    "week_sign",    "world_boss_config", "client_config",
};

}  // namespace

bool QXLevelConfig::loadData(bool /*inBattle*/) {
    JsonConfig* tables = JsonConfig::instance();
    const auto isThere = [&](const char* name) { return !tables->readJsonConfig(name, true).isNull(); };
    if (!std::all_of(std::begin(neededTables), std::end(neededTables), isThere)) return false;
    MissionMgr* missions = ModelMgr::instance()->getMissionMgr();
    if (!missions->isInit()) missions->init(tables->readJsonConfig("mission", true));
    return true;
}
