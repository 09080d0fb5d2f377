/*
 * Turns the guild scripts' limits and a dungeon's state into plain decisions: the terms come
 * first, then the offer and the countdown are measured against them.
 */
#include "Classes/UI/guild_games/dungeon_rules.h"

#include "Classes/model/guild_script.h"

DungeonTerms dungeonTerms(int dungeon, int guildLevel, int vipLevel, int resets) {
    constexpr int results = 3;
    DungeonTerms terms;
    terms.refreshPrice = guildRule("GuildGames_Dungeon_RMBRefresh", {dungeon})->integer(terms.refreshPrice);
    terms.resetPrice = guildRule("GuildGames_Dungeon_RMBReset", {dungeon, resets})->integer(terms.resetPrice);
    const auto limits = guildRule("GuildGames_Dungeon_Info", {dungeon, guildLevel, vipLevel}, results);
    constexpr int roomForSouls = 9;
    // The page draws one picture for each soul, so the script's number is held to 0 to 9.
    terms.mostSouls = std::clamp(limits[0].integer(terms.mostSouls), 0, roomForSouls);
    terms.period = limits[1].integer(terms.period);
    terms.mostResets = limits[2].integer(terms.mostResets);
    return terms;
}

DungeonOffer dungeonOffer(const GangDungeonMsgInfo& state, bool levelReached, const DungeonTerms& terms) {
    if (!levelReached) return DungeonOffer::levelTooLow;
    if (state.leftnum() > 0) return DungeonOffer::fight;
    return state.resetnum() < terms.mostResets ? DungeonOffer::reset : DungeonOffer::nothing;
}

std::optional<int> soulsReturnIn(const GangDungeonMsgInfo& state, const DungeonTerms& terms, int now) {
    if (terms.period < 1 || state.updatetime() < 1) return std::nullopt;
    // Updated at 1000 with a period of 10800, a clock at 4600 gives 7200 and one past 11800 gives
    // -1; a clock behind the update gets no more than the period. The first term is widened so
    // that the sum is made in 64 bits.
    const int64_t left = static_cast<int64_t>(state.updatetime()) - now + terms.period;
    return static_cast<int>(std::clamp<int64_t>(left, -1, terms.period));
}
