/*
 * Writes a choice into the global game state and opens the battle screen. The steps are separate,
 * so a battle can be chosen first and entered later.
 */
#include "Classes/battle/way_in.h"

#include "Classes/model/game_global.h"
#include "Classes/model/qx_player.h"
#include "Classes/util/front.h"

void chooseBattle(const BattleChoice& choice) {
    GameGlobal& next = global();
    next.setPVEMode(choice.mode);
    next.g_chapter_id = choice.chapter;
    next.g_point_id = choice.point;
    next.g_level_id = choice.difficulty;
    next.setStagePassID(choice.passId);
    next.setCurPointModel(choice.stage);
    // Both sides go back to 1 first, so no factor of an earlier battle remains; then only the
    // player's are set.
    for (QXPlayer& side : next.players) {
        side.setAtkBuff(1);
        side.setHPBuff(1);
    }
    next.players[OWNER_PLAYER].setAtkBuff(choice.attack);
    next.players[OWNER_PLAYER].setHPBuff(choice.hp);
}

bool enterBattle() { return engine::openScreen(screens::battle); }

bool enterBattle(const BattleChoice& choice) {
    chooseBattle(choice);
    return enterBattle();
}
