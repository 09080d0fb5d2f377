/*
 * Picks the screen after a battle from the mode and chapter that are still set in GameGlobal. If
 * the mode has no screen here, or the screen does not open, the player goes home instead.
 */
#include "Classes/battle/way_back.h"

#include "Classes/UI/dialog/qx_dialog_tips.h"
#include "Classes/model/chapter_ids.h"
#include "Classes/model/game_global.h"
#include "Classes/util/front.h"

namespace {

constexpr int dungeonTab = 1;

bool openScreenOfBattle() {
    GameGlobal* global = GameGlobal::instance();
    const int chapter = global->g_chapter_id;
    switch (global->getPVEMode()) {
        case PVE_MODE_CHAPTER:
            // Skill chapters are fought in the chapter mode too, so they must be picked out before
            // the campaign screen is chosen.
            if (skillChapters.has(chapter)) return engine::openScreen(screens::instances);
            return engine::openScreen(screens::campaign, {global->g_chapterMode, chapter});
        case PVE_MODE_WORLD_WAR:
            // The screen counts from 1: the first of these chapters gives 1, the third gives 3.
            return engine::openScreen(screens::worldWar, {chapter - worldWarChapters.first + 1});
        case PVE_MODE_WORLD_BOSS:
            return engine::openScreen(screens::worldBoss, {global->getWorldBossType()});
        case PVE_MODE_GUILD_DUNGEON:
            return engine::openScreen(screens::guild, {dungeonTab});
        case PVE_MODE_RTPK:
            return engine::openScreen(screens::duels);
    }
    return false;
}

}  // namespace

void leaveFinishedBattle() {
    if (!openScreenOfBattle()) goHome();
}

void tellAndLeaveBattle(const std::string& message, std::function<void()> afterwards) {
    QXDialogTips::popTips(message, TipKind::message)
        ->setCloseCallBack([afterwards = std::move(afterwards)](bool) {
            leaveFinishedBattle();
            // Comes after the change of screen. The default is an empty function, and calling that
            // would throw.
            if (afterwards) afterwards();
        });
}
