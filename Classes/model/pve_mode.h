#pragma once
// What kind of battle a stage belongs to, and the two halves of the campaign.

enum PVEMode {
    PVE_MODE_CHAPTER,
    PVE_MODE_WORLD_WAR,
    PVE_MODE_WORLD_BOSS,
    PVE_MODE_GUILD_DUNGEON,
    PVE_MODE_RTPK
};
enum ChapterMode { CHAPTER_MODE_NORMAL, CHAPTER_MODE_HERO };
