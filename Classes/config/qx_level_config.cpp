#include "Classes/config/qx_level_config.h"

#include <algorithm>

#include "Classes/config/json_config.h"
#include "Classes/model/chapters.h"
#include "Classes/model/game_global.h"
#include "Classes/model/mission_mgr.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/soldier_model.h"
#include "Classes/net/qx_net.h"
#include "engine/base/log.h"

namespace {

constexpr const char* neededTables[] = {
    "mission",      "vip_config",        "world_boss",       "wins_bonus",      "guild",
    "guild_title",  "guild_exp_get",     "guild_banquet",    "active",          "card_point_shop",
    "card_chip",    "gem_find_rmb",      "six_star_upgrade", "chapter",         "soldier",
    "battle_build", "lang_txt",          "soldier_descript", "chapter_ai_hero", "chapter_enemy_level",
    "week_sign",    "world_boss_config", "client_config",
};

}  // namespace

std::string QXLevelConfig::missingTable() {
    const auto isMissing = [](const char* name) {
        return JsonConfig::instance()->readJsonConfig(name, true).isNull();
    };
    const auto* missing = std::find_if(std::begin(neededTables), std::end(neededTables), isMissing);
    return missing == std::end(neededTables) ? "" : *missing;
}

bool QXLevelConfig::loadData(bool inBattle) {
    if (!missingTable().empty()) return false;
    MissionMgr* missions = ModelMgr::instance()->getMissionMgr();
    if (!missions->getInit()) missions->init(JsonConfig::instance()->readJsonConfig("mission", true));
    return !inBattle || prepareBattle();
}

PointModel* QXLevelConfig::chooseStage() const {
    Chapters* chapters = ModelMgr::instance()->getChapters();
    const PVEMode mode = GameGlobal::instance()->getPVEMode();
    if (mode != PVE_MODE_WORLD_BOSS && mode != PVE_MODE_GUILD_DUNGEON) {
        const ChapterModel* chapter = chapters->getChapter(getChapter_id(), false);
        return chapter ? chapter->getPointModelByPointID(getPoint_id()) : nullptr;
    }
    const ChapterModel* chapter =
        mode == PVE_MODE_WORLD_BOSS ? chapters->getWorldBoss() : chapters->getGuildDungeons();
    return chapter ? chapter->getPointModelByID(getPoint_id()) : nullptr;
}

bool QXLevelConfig::prepareBattle() {
    GameGlobal* global = GameGlobal::instance();
    if (!global->getInGame() || !ModelMgr::instance()->getSoldierModelMgr()->isLoaded()) return true;
    if (!global->getCurPointModel()) global->setCurPointModel(chooseStage());
    PointModel* stage = global->getCurPointModel();
    if (!stage) return false;
    global->m_nStageInstanceID = stage->id;
    global->g_stage_special = !stage->aiHeroes.empty();
    const int difficulty = std::clamp(global->g_level_id, 0, PointModel::mostDifficulties - 1);
    if (difficulty != global->g_level_id) engine::logf("ERROR unknown aimodelevel %d", global->g_level_id);
    if (isMode(PVE_MODE_CHAPTER) && global->getStagePassID() < 0)
        QXNet::instance()->getStagePassID(difficulty, stage->id, 1);
    weighEnemy(*stage, difficulty);
    return prepareSides(*stage, difficulty);
}

void QXLevelConfig::weighEnemy(const PointModel& stage, int difficulty) {
    const PVEMode mode = GameGlobal::instance()->getPVEMode();
    if (mode == PVE_MODE_GUILD_DUNGEON) {
        // As strong as the player.
        const int power = GameGlobal::instance()->getPowerNum();
        setAI_DMG(power / 5);
        setAI_HP(power * 14 / 10);
    }
    if (mode != PVE_MODE_CHAPTER && mode != PVE_MODE_WORLD_BOSS) return;
    const Json::Value& row =
        tableRow(JsonConfig::instance()->readJsonConfig("chapter_enemy_level", true), stage.enemyLevel - 1);
    if (row.isNull()) return;
    const auto times = [&, rate = stage.difficulties[difficulty].rate](const char* column) {
        return static_cast<int>(static_cast<float>(cellNumber(row, column)) * rate);
    };
    setAI_DMG(times("dmg"));
    setAI_HP(times("hp"));
    setAI_Power(times("recommend_power"));
}
