/*
 * Gathers the player's choice from the global state into one BattleSetup; sides and dice are
 * pointed at, not copied.
 */
#include "Classes/battle/rules/battle_setup.h"

#include "Classes/config/qx_level_config.h"
#include "Classes/model/game_global.h"

BattleSetup chosenBattle() {
    GameGlobal& chosen = global();
    BattleSetup setup;
    setup.mode = chosen.getPVEMode();
    setup.stage = chosen.getCurPointModel();
    setup.difficulty = chosen.g_level_id;
    setup.sides = &chosen.players;
    setup.dice = &chosen.dice();
    setup.passId = chosen.getStagePassID();
    // Without a level configuration the enemy keeps the strength that BattleSetup starts with, 300
    // and 2100.
    if (const QXLevelConfig* level = chosen.g_levelConfig.get())
        setup.enemy = {level->getAI_DMG(), level->getAI_HP()};
    if (setup.mode == PVE_MODE_WORLD_BOSS)
        setup.boss = {chosen.getWorldBossID(), chosen.getWorldBossCurHP(), chosen.getWorldBossMaxHP()};
    return setup;
}
