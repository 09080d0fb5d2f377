#pragma once
// Which chapters belong to which kind of battle, as tables and servers number them.

#include "Classes/util/id_range.h"

inline constexpr IdRange campaignChapters{1, 50}, heroChapters{51, 99}, worldWarChapters{201, 399},
    skillChapters{401, 500};
inline constexpr int worldBossChapter = 100, guildDungeonChapter = 300, duelChapter = 301;
