// Every stage of the sample content is fought from beginning to end, with somebody in command and with
// nobody.

#include <algorithm>
#include <set>

#include "Classes/model/model_mgr.h"
#include "engine/app/message_box.h"
#include "engine/base/log.h"
#include "engine/io/files.h"
#include "tests/stages/campaign.h"

namespace {

class Difficulty : public Campaign, public testing::WithParamInterface<int> {};
INSTANTIATE_TEST_SUITE_P(Campaign, Difficulty, testing::Values(0, 1, 2));

// Made to last two to five minutes; the bounds leave room for another throw of the dice.
TEST_P(Difficulty, IsFairToTheRecommendedStrength) {
    constexpr int fights = 3;
    for (const PointModel* stage : allStages()) {
        const bool beyondOnesPower = stage->mode == PVE_MODE_WORLD_BOSS;
        if (GetParam() >= stage->difficultyCount || beyondOnesPower) continue;
        int won = 0, seconds = 0;
        for (int dice = 1; dice <= fights; ++dice) {
            open(*stage, GetParam(), dice);
            // In a duel nobody recruits without a general.
            fight({stage->mode == PVE_MODE_RTPK ? 3u : 4u});
            won += battle->hasWon();
            seconds += battle->getUseTime() / fights;
        }
        EXPECT_GE(won, fights - 1) << stage->name;
        EXPECT_GE(seconds, 105) << stage->name;
        EXPECT_LE(seconds, 330) << stage->name;
    }
}

// The screen adds up all generals, but each squad fights with those of its own column.
TEST_F(Campaign, RecommendsWhatEveryLineUpNeeds) {
    constexpr int fights = 10, siegeEngines = 10;  // the last level without a fourth column
    const struct { int generals, columns; } lines[] = {{6, 3}, {10, 5}};
    for (const auto& [generals, columns] : lines)
        for (int id = 1; id <= 30; ++id) {
            const PointModel& stage = *ModelMgr::instance()->getChapters()->getPoint(id);
            if (columns > 3 && stage.enemyLevel <= siegeEngines) continue;
            int won = 0;
            for (int dice = 1; dice <= fights; ++dice) {
                open(stage, 0, dice);
                lineUpAsRecommended(generals, columns);
                fight({4, 5, 2});
                won += battle->hasWon();
            }
            EXPECT_GT(won, fights / 2) << stage.name << ", " << generals << " in " << columns;
        }
}

TEST_F(Campaign, IsLostByWhoeverOnlyWatches) {
    for (const PointModel* stage : allStages()) {
        engine::clearRecentLog();
        engine::clearRecentMessageBoxes();
        talks.pictures.clear();
        open(*stage, 0, 1);
        fight({0});
        EXPECT_EQ(battle->getGameState(), BATTLE_OVER) << stage->name;
        EXPECT_FALSE(battle->hasWon()) << stage->name;
        EXPECT_GE(battle->getUseTime(), 40) << stage->name << " leaves no time to look around";
        EXPECT_TRUE(engine::recentMessageBoxes().empty()) << stage->name;
        for (const std::string& picture : talks.pictures)
            EXPECT_TRUE(engine::files().exists(picture)) << stage->name << ' ' << picture;
        for (const std::string& line : engine::recentLog())
            EXPECT_NE(line.rfind("script: Chapter", 0), 0u) << line;
    }
}

// With the generals of the first day, and no other thought than to send everyone.
TEST_F(Campaign, BeginsEasily) {
    const PointModel& first = *ModelMgr::instance()->getChapters()->getPoint(1);
    for (int dice = 1; dice <= 10; ++dice) {
        open(first, 0, dice);
        lineUp({{190, 1300}, {150, 1180}});
        fight({1});
        EXPECT_TRUE(battle->hasWon()) << dice;
        EXPECT_EQ(battle->stars(), 3) << dice;
    }
}

// Who does what the tutorial has taught him, and takes his time for it.
TEST_F(Campaign, IsWonByBeginners) {
    const std::vector<std::pair<int, int>> firstDay = {{190, 1300}, {150, 1180}, {150, 1260}};
    const struct {
        int stage;
        size_t generals;
    } fights[] = {{1, 2}, {2, 2}, {3, 3}};
    for (const auto& [stage, generals] : fights) {
        for (int dice = 1; dice <= 5; ++dice) {
            open(*ModelMgr::instance()->getChapters()->getPoint(stage), 0, dice);
            lineUp({firstDay.begin(), firstDay.begin() + static_cast<long>(generals)});
            fight({4, 8, 1});
            EXPECT_TRUE(battle->hasWon()) << stage << ' ' << dice;
            EXPECT_GE(battle->stars(), 2) << stage << ' ' << dice;
        }
    }
}

TEST_F(Campaign, LeadsToEveryPlaceOfItsMaps) {
    std::set<int> seen;
    for (const PointModel* stage : allStages()) {
        if (!seen.insert(stage->mapId).second) continue;
        open(*stage, 0, 1);
        QXPathFind& paths = battle->paths();
        const auto reaches = [&](Vec2 place) {
            return paths.setStartPointInMap(battle->getBuilding(1)->getGamePosition()) &&
                   paths.setAimPointInMap(place) && paths.findPath();
        };
        for (const auto& building : battle->buildings())
            EXPECT_TRUE(reaches(building->getGamePosition()))
                << stage->mapId << " building " << building->mapId();
        for (const MapLabel& label : battle->labels())
            EXPECT_TRUE(reaches(label.position)) << stage->mapId << " label " << label.id;
    }
}

}  // namespace
