// Every stage of the sample content is fought from beginning to end, with somebody in command and with
// nobody.

#include <algorithm>
#include <filesystem>
#include <set>

#include "Classes/battle/rules/battle.h"
#include "Classes/config/json_config.h"
#include "Classes/config/qx_level_config.h"
#include "Classes/model/arena.h"
#include "Classes/model/chapters.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "engine/base/log.h"
#include "engine/io/archive.h"
#include "engine/io/files.h"
#include "engine/io/temporary_directory.h"
#include "tests/support/device.h"

namespace {

// The content as it is downloaded, unpacked once.
std::string unpack(const std::string& directory) {
    const std::string served = CONTENT "download/plix/mirv/encoderesuniversal_en/";
    for (const std::string folder : {"group", "hero", "map"})
        for (const auto& file : std::filesystem::directory_iterator(served + folder))
            engine::Archive(file.path().string()).extractAll(directory + folder + "/");
    return directory;
}

// Their main files, as if they had been shipped.
Json::Value shipped(Json::Value resources) {
    constexpr int figure = 4, map = 8;
    for (Json::Value& row : resources) {
        const std::filesystem::path path = row["path"].asString();
        const int type = row["type"].asInt();
        row["path"] = (path.parent_path() / path.stem() / path.stem()).string() + (type == figure ? ".sam"
                                                                                   : type == map  ? ".tmx"
                                                                                                  : ".ok");
        row["isnet"] = false;
    }
    return resources;
}

struct Talks : BattleEvents {
    std::vector<std::string> pictures;
    void heroTalks(const std::string&, const std::string& picture, int) override {
        pictures.push_back(picture);
    }
};

class Campaign : public Device {
  protected:
    Campaign() : global(*GameGlobal::instance()), player(global.players[OWNER_PLAYER]) {
        static const engine::TemporaryDirectory directory;
        static const std::string content = unpack(directory.path());
        engine::files().addSearchDirectory(content);
        for (const auto& file : std::filesystem::directory_iterator(CONTENT "tables")) {
            const std::string name = file.path().stem().string();
            const Json::Value rows = readRows(engine::files().readText(file.path().string()));
            storeTable(name, name == "resmanagement" ? shipped(rows) : rows);
        }
        JsonConfig::instance()->mkResDir();
        ModelMgr::instance()->getSoldierModelMgr()->init();
        Chapters& chapters = *ModelMgr::instance()->getChapters();
        chapters.init();
        chapters.initWorldBoss();
        chapters.initGuildDungeon();
        chapters.initRTPK();
        chapters.initWorldWar();
        global.setInGame(true);
        global.setStagePassID(1);
        arena().setRTPKEnemy(duellist());
    }

    static std::vector<const PointModel*> allStages() {
        Chapters& all = *ModelMgr::instance()->getChapters();
        std::vector<const PointModel*> stages;
        const auto add = [&](const ChapterModel& chapter) {
            for (const auto& [number, stage] : chapter.getPoints()) stages.push_back(stage);
        };
        for (const auto* chapters : {&all.getChapterMap(), &all.getActivityMap(), &all.getWorldWar()})
            for (const auto& [id, chapter] : *chapters) add(*chapter);
        for (const ChapterModel* chapter : {all.getWorldBoss(), all.getGuildDungeons(), all.getRTPK()})
            add(*chapter);
        return stages;
    }

    static PseudoInstantPVPEnemy duellist() {
        PseudoInstantPVPEnemy enemy;
        for (const int soldier : {1, 5, 9}) {
            General& general = *enemy.mutable_statistics()->add_generals();
            general.set_model(soldier);
            general.set_armytype(soldier);
            general.set_dmg(200);
            general.set_hp(1400);
        }
        return enemy;
    }

    // Each general leads another arm.
    void lineUp(const std::vector<std::pair<int, int>>& damageAndHp) {
        player.resetFightCard();
        int model = 0;
        for (const auto& [damage, hp] : damageAndHp) {
            const auto card = engine::Ref<CardModel>::adopt(new CardModel(++model));
            card->setDBId(model);
            card->setDmg(damage);
            card->setMaxHP(hp);
            player.fightCards()[model - 1].addCard(card);
        }
    }
    // What the stage recommends, shared by three generals like those of the sample cards.
    void lineUpAsRecommended() {
        const int power = global.g_levelConfig->getAI_Power() / 3;
        lineUp({{power, power * 7}, {power, power * 7}, {power, power * 7}});
    }

    void open(const PointModel& stage, int difficulty, int dice) {
        battle = nullptr;
        global.setCurPointModel(nullptr);
        global.setPVEMode(stage.mode);
        global.g_chapter_id = stage.chapterId;
        global.g_point_id = stage.mode == PVE_MODE_WORLD_BOSS ? stage.id : stage.pointId;
        global.g_level_id = difficulty;
        global.setWorldBossID(stage.mode == PVE_MODE_WORLD_BOSS ? stage.aiHeroes.at(0) : 0);
        global.g_levelConfig = std::make_shared<QXLevelConfig>(stage.chapterId, global.g_point_id);
        global.g_levelConfig->loadData(true);
        lineUpAsRecommended();
        global.setSeed(dice);
        battle = Battle::CreateWithLevel(&talks);
        ASSERT_TRUE(battle) << stage.name;
        battle->startFight();
    }

    // Whoever gives the orders: how soon the next ones follow, and for how many squads at once.
    struct Hands {
        size_t atLeast;  // idle squads, before they go
        int pause = 3;   // seconds
        int recruits = 100;
    };

    // Raises whom he can; whenever enough squads stand idle, they go for the nearest of the enemy's cities.
    void command(const Hands& hands) {
        const int arms = player.getFightCardNum(), before = recruited;
        for (Building* city : player.keyBuildings())
            for (int arm = 0; arm < arms && recruited < before + hands.recruits; ++arm)
                recruited += battle->recruit(*city, (recruited + arm) % arms);
        std::vector<Squad*> idle;
        for (const auto& squad : battle->squads())
            if (squad->getOwner() == OWNER_PLAYER && !squad->isDying() && !squad->isFight() &&
                !squad->isMoving())
                idle.push_back(squad);
        const auto& aims = global.players[OWNER_ENEMY].keyBuildings();
        if (idle.size() < hands.atLeast || aims.empty()) return;
        const auto distance = [&](Building* city) {
            return distanceSquared(city->getPosition(), idle[0]->getPosition());
        };
        const auto nearest = std::min_element(
            aims.begin(), aims.end(), [&](Building* a, Building* b) { return distance(a) < distance(b); });
        battle->order(idle, (*nearest)->getGamePosition());
    }

    // Nobody commands an army of no squads.
    void fight(const Hands& hands) {
        constexpr int longest = 900;
        recruited = 0;
        int next = 0;
        while (battle->getGameState() < BATTLE_OVER && battle->getUseTime() < longest) {
            if (hands.atLeast > 0 && battle->getUseTime() >= next) {
                next = battle->getUseTime() + hands.pause;
                command(hands);
            }
            battle->step();
        }
    }

    GameGlobal& global;
    QXPlayer& player;
    Talks talks;
    engine::Ref<Battle> battle;
    int recruited = 0;
};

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

TEST_F(Campaign, IsLostByWhoeverOnlyWatches) {
    for (const PointModel* stage : allStages()) {
        engine::clearRecentLog();
        talks.pictures.clear();
        open(*stage, 0, 1);
        fight({0});
        EXPECT_EQ(battle->getGameState(), BATTLE_OVER) << stage->name;
        EXPECT_FALSE(battle->hasWon()) << stage->name;
        EXPECT_GE(battle->getUseTime(), 40) << stage->name << " leaves no time to look around";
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
