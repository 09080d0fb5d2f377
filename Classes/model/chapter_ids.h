#pragma once
// Which chapters belong to which kind of battle, as tables and servers number them.

#include "Classes/util/id_range.h"

inline constexpr IdRange campaignChapters{1, 50}, heroChapters{51, 99}, worldWarChapters{201, 399},
    skillChapters{401, 500};
inline constexpr int worldBossChapter = 100, guildDungeonChapter = 300, duelChapter = 301;

// The weekday by which skill dungeons open, the same for players everywhere. 0: Sunday.
constexpr int dungeonDay(int serverTime) {
    constexpr int day = 24 * 60 * 60, firstDay = 4;  // the clock began on a Thursday
    return (serverTime / day + firstDay) % 7;
}
