#pragma once
// One stage that the player can fight: what its table says about it, and how far the player got.

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "Classes/model/pve_mode.h"
#include "engine/base/geometry.h"
#include "engine/base/object.h"

namespace Json {
class Value;
}

struct PointMode_GuildDungeon {
    int guildLevelLimit = 0;
    std::vector<int> chipDrops;
    std::string dropDescript;
};

struct PointModel : engine::Object {
    static constexpr int unlimited = 32767, soldierTypes = 5, mostDifficulties = 3;

    struct Difficulty {
        int stars = 0;                             // 0 to 3
        float rate = 1;                            // how strong the enemy is
        std::array<int, soldierTypes> soldiers{};  // the enemy's soldier ids; 0: none
    };

    int id = 0;       // by which servers and scripts know it
    int pointId = 0;  // its number in the chapter
    int chapterId = 0;
    int row = 0;  // in its table, from 0
    PVEMode mode = PVE_MODE_CHAPTER;
    int stageKey = 0;
    int mapId = 0;
    engine::Vec2 position;  // on the map where it is chosen
    int timeLimit = 0;      // in seconds; 0: none
    int enemyLevel = 1;
    int levelNeed = 0;  // of the player, for the stage after this one
    int action = 0;     // energy that a fight costs
    bool open = false;
    int todayRemain = 0;  // fights left today
    int resetCount = 0;   // how often today's fights were bought again

    // The difficulties that are there come first.
    std::array<Difficulty, mostDifficulties> difficulties;
    int difficultyCount = 1;

    std::string name, chapterName, story;
    std::string script;                       // of the battle
    std::vector<int> aiHeroes, friendHeroes;  // numbers of table rows
    std::vector<int> itemDrops;               // model ids
    int cardDropLow = 0, cardDropHigh = 0;    // stars of the generals that may be won
    std::vector<int> openDays;                // 0: Sunday
    std::optional<PointMode_GuildDungeon> guildDungeon;

    // Rows of the tables that hold stages.
    void InitChapterConfig(const Json::Value& row);
    void InitWorldBossConfig(const Json::Value& row);
    void InitWorldWarConfig(const Json::Value& row);
    void InitGuildDungeonConfig(const Json::Value& row);
    void InitRTPKConfig(const Json::Value& row);

    // Also true of every stage while the switch for that is on.
    bool isPass() const;
    bool isOpen() const { return open; }
    bool isOpen4Week(int weekday) const;
    int getAllStar() const;
    // The face of the first enemy general.
    int getAvatarId() const;

    void resetTodayRemain();
    // One of today's fights is over.
    void countFight();
    // As if never fought.
    void resetData();
};
