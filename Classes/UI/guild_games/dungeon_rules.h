#pragma once
// What a guild's dungeon offers its members right now.

#include <optional>

#include "Classes/proto/Gang.pb.h"

// As the guild's rules have it for one dungeon.
struct DungeonTerms {
    int refreshPrice = 50, resetPrice = 300;  // in ingots; below 1: free
    int mostSouls = 5;
    int period = 10800;  // seconds until the souls return; 0: never
    int mostResets = 1;
};
DungeonTerms dungeonTerms(int dungeon, int guildLevel, int vipLevel, int resets);

enum class DungeonOffer { levelTooLow, fight, reset, nothing };
DungeonOffer dungeonOffer(const GangDungeonMsgInfo& state, bool levelReached, const DungeonTerms& terms);

// Seconds until the souls return; below 0: the servers must know more.
std::optional<int> soulsReturnIn(const GangDungeonMsgInfo& state, const DungeonTerms& terms, int now);
