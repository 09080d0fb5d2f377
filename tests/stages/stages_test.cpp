// Every stage of the sample content is fought from beginning to end, with somebody in command and with
// nobody.

#include <algorithm>
#include <optional>
#include <set>

#include "Classes/model/model_mgr.h"
#include "Classes/model/skill_model.h"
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
        EXPECT_GE(seconds, 95) << stage->name;
        EXPECT_LE(seconds, 350) << stage->name;
    }
}

// The screen adds up all generals, but each squad fights with those of its own column. By touching the button
// for the best line-up one gets these, as one's level opens columns and rows.
TEST_F(Campaign, RecommendsWhatEveryLineUpNeeds) {
    constexpr int fights = 10;
    const struct {
        int generals, columns;
        int first;  // stage at which somebody so far advanced may stand
        int recruits = 2;
    } lines[] = {{6, 3, 1}, {8, 4, 11}, {12, 4, 11}, {15, 5, 27}, {15, 5, 27, 100}};
    for (const auto& [generals, columns, first, recruits] : lines)
        for (int id = first; id <= 30; ++id) {
            const PointModel& stage = *ModelMgr::instance()->getChapters()->getPoint(id);
            int won = 0;
            for (int dice = 1; dice <= fights; ++dice) {
                open(stage, 0, dice);
                lineUpAsRecommended(generals, columns);
                fight({4, 5, recruits});
                won += battle->hasWon();
            }
            EXPECT_GT(won, fights / 2)
                << stage.name << ", " << generals << " in " << columns << ", " << recruits;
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

// On open ground, away from all cities, where nobody talks and no raid comes yet.
class Meadow : public Campaign {
  protected:
    static constexpr engine::Vec2 middle = {360, 350};

    void open() {
        constexpr int nightRaid = 14;
        Campaign::open(*ModelMgr::instance()->getChapters()->getPoint(nightRaid), 0, ++dice_);
    }
    engine::Ref<Squad> squad(OWNER owner, int soldier, engine::Vec2 at) {
        constexpr QXPlayer::Strength equal = {300, 2300};
        const int arm = soldier / 4;
        QXPlayer& side = battle->side(owner);
        side.setStageTroops(equal);
        side.setSoldierID(arm, soldier);
        return Squad::createSquad(*battle, SquadData(side, arm, nullptr), at, DIR_RIGHT_DOWN);
    }

  private:
    int dice_ = 0;
};

TEST_F(Meadow, ShowsWhichArmsBeatWhich) {
    constexpr int fights = 20, swordsmen = 1, spearmen = 3, riders = 9;
    const struct {
        int strong, weak;
    } pairs[] = {{swordsmen, spearmen}, {spearmen, riders}, {riders, swordsmen}};
    for (const auto& [strong, weak] : pairs) {
        int won = 0;
        for (int i = 0; i < fights; ++i) {
            open();
            const auto one = squad(OWNER_PLAYER, strong, middle),
                       other = squad(OWNER_ENEMY, weak, middle + engine::Vec2{80, 0});
            while (!one->isDying() && !other->isDying()) battle->step();
            won += other->isDying();
        }
        EXPECT_EQ(won, fights) << strong << " against " << weak;
    }
}

TEST_F(Meadow, SeesSkillsDoWhatTheySay) {
    constexpr int swordsmen = 1, helpful = 3;  // series
    constexpr float seconds = 5;
    // What somebody wounded there gains, in parts of a hundred; nothing when the skill does not reach him.
    const auto gain = [this](const SkillModel& skill, engine::Vec2 at) -> std::optional<float> {
        open();
        const auto target = squad(skill.getSeriesID() == helpful ? OWNER_PLAYER : OWNER_ENEMY, swordsmen, at);
        target->setBattleFlag(false);
        for (const auto& soldier : target->soldiers())
            soldier->changeHP(-soldier->hpMax() / 2, nullptr, false);
        const int before = target->getHp();
        const Soldier& last = *target->soldiers().back();
        battle->doSkill(skill.getID(), 1, OWNER_PLAYER, middle);
        bool reached = false;
        for (float time = 0; time < seconds; time += Battle::stepTime) {
            battle->step();
            reached = reached || target->getHp() != before || last.getBuffTimeAttackTempPercent() > 0 ||
                      last.getBuffTimeSpeedTempPercent() > 0 || last.getBuffTimeNoAttack() > 0 ||
                      last.getBuffTimeFreeze() > 0;
        }
        if (!reached) return {};
        return static_cast<float>(target->getHp() - before) * 100 / static_cast<float>(target->getHPMax());
    };
    const struct {
        int skill, strokes;  // each takes the percentage that it names; less than 0 gives it
    } rows[] = {{1, 3}, {2, 1}, {3, -1}, {4, 0}, {5, 0}, {6, 0}, {7, 0}, {8, 0}, {9, 0}};
    for (const auto& [id, strokes] : rows) {
        const SkillModel& skill = *SkillModel::ofPlayer(id);
        const std::string& words = skill.getDesc();
        const int named = std::stoi(words.substr(words.find_first_of("0123456789")));
        EXPECT_NEAR(gain(skill, middle).value_or(100), -strokes * named, 1) << words;
        const bool aimed = words.find("in the circle") != std::string::npos;
        EXPECT_EQ(gain(skill, middle + engine::Vec2{300, 0}).has_value(), !aimed) << words;
        EXPECT_EQ(skill.getIsFullScreen(), !aimed) << words;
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
