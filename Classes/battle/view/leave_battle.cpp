/*
 * Leads the player out of a battle to the screen that belongs to its mode, or to the hub if that
 * screen does not open; given a message, it first waits until the dialog is closed.
 */
#include "Classes/battle/view/leave_battle.h"

#include "Classes/UI/dialog/qx_dialog_tips.h"
#include "Classes/model/game_global.h"

void leaveBattle() {
    constexpr int firstSkillChapter = 401, lastSkillChapter = 500, firstWar = 200, dungeons = 1;
    const GameGlobal* global = GameGlobal::instance();
    const int chapter = global->g_chapter_id;
    const auto open = [&]() {
        switch (global->getPVEMode()) {
            case PVE_MODE_CHAPTER:
                // Both ends count: 401 and 500 lead to the instances, 400 and 501 to the campaign.
                if (chapter >= firstSkillChapter && chapter <= lastSkillChapter)
                    return engine::openScreen(screens::instances);
                return engine::openScreen(screens::campaign, {int{global->g_chapterMode}, chapter});
            case PVE_MODE_WORLD_WAR:
                // The screen counts wars from 0, chapters from 200: chapter 203 is passed as 3.
                return engine::openScreen(screens::worldWar, {chapter - firstWar});
            case PVE_MODE_WORLD_BOSS:
                return engine::openScreen(screens::worldBoss, {global->getWorldBossType()});
            case PVE_MODE_GUILD_DUNGEON:
                return engine::openScreen(screens::guild, {dungeons});
            default:
                return engine::openScreen(screens::duels);
        }
    };
    if (!open()) engine::openScreen(screens::hub);
}

void leaveBattle(const std::string& message) {
    QXDialogTips::popTips(message, TipKind::message)->setCloseCallBack([](bool) { leaveBattle(); });
}
