/*
 * Registers the screen of the guild games and the one that plays a raid's report. Both load the
 * same picture groups, and both are steered by their first argument: for the games it is the
 * number of the game, for the report the message itself.
 */
#include "Classes/app/screens.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/guild_games/banquet_table.h"
#include "Classes/UI/guild_games/banquet_view.h"
#include "Classes/UI/guild_games/dungeon_view.h"
#include "Classes/UI/guild_games/occupy_view.h"
#include "Classes/UI/guild_games/plunder_combat.h"
#include "Classes/UI/guild_games/plunder_view.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/net/frame.h"

namespace {

std::vector<unsigned> pictures() { return {effectsGroup, cardsGroup, BanquetTable::eaterGroup()}; }

engine::Node* createGame(const engine::ScreenArguments& arguments) {
    switch (engine::argumentAt(arguments, 0).integer()) {
        case dungeonGame:
            return GuildGameViewDungeon::create();
        case plunderGame:
            return GuildGameViewPlunder::create();
        case occupationGame:
            return GuildGameViewOccupy::create();
        default:
            // Any number not named above opens this game, so a new game needs its own case.
            return GuildGameViewChiBaoZi::create();
    }
}

}  // namespace

void addGuildGames() {
    addLoadedScreen(screens::guildGame, pictures, createGame);
    addLoadedScreen(screens::guildPlunder, pictures, [](const engine::ScreenArguments& arguments) {
        // Screen arguments carry plain values, so the report travels as text and is turned back
        // into a message here.
        return GuildCombatLayer::create(readBody<GangGrabResAck>(engine::argumentAt(arguments, 0).text()));
    });
}
