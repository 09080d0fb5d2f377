/*
 * Checks how stages, their stars, the features they unlock and the strength of enemies follow from
 * tables, replies and the player's level. A test first stores its tables, because login() and the
 * init() calls read them, and then asks the models. Features are weighed at init() and again at
 * each NOTIFY_LIMIT_UPDATE, so a new level or star shows there only after that notice. The last
 * group of tests sets a stage, a mode and a difficulty in GameGlobal, from which
 * QXLevelConfig::loadData() works out the enemy. ModelMgr and GameGlobal are singletons that the
 * fixtures and the tested code share.
 */
#include "Classes/config/json_config.h"
#include "Classes/config/qx_level_config.h"
#include "Classes/model/arena.h"
#include "Classes/model/chapters.h"
#include "Classes/model/game_global.h"
#include "Classes/model/limit_model.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/qx_player.h"
#include "Classes/model/skill_model.h"
#include "Classes/model/soldier_model.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/reply_handlers.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/util/front.h"
#include "engine/app/message_box.h"
#include "engine/base/notices.h"
#include "tests/support/device.h"

namespace {

class Stages : public Device {
  protected:
    // The two references below are bound before this body runs, so ModelMgr is already there when
    // GameGlobal is first asked for.
    Stages() {
        GameGlobal::instance();
        QXNet::instance()->setReconnType(QXNet::LOGIN_AGAIN);
    }

    ModelMgr& models = *ModelMgr::instance();
    // Has to stay below `models`, since members are initialized in the order of their declaration.
    Chapters& chapters = *models.getChapters();

    // Replaces all the player's properties with the level alone. No notice is posted, so features
    // that were weighed before keep their state until a test posts one.
    void setLevel(int level) {
        ActorCreateInfo& player = *models.getUserInfo();
        player.set_uidactor(1);
        player.clear_proparr();
        player.add_proparr()->set_npropid(ACTOR_PROP_LEVEL);
        player.mutable_proparr(0)->set_npropvalue(level);
    }

    // Stages 1 to 3 of each chapter, the first with id `firstId`.
    static std::string chapter(int id, int firstId, const std::string& more = "") {
        // Each row ends in a comma so that chapters can be joined with +, and `more` must begin
        // with one. For example, chapter 2 with `firstId` 4 gets the stages 4, 5 and 6 as its
        // points 1 to 3.
        std::string rows;
        for (int point = 1; point <= 3; ++point)
            rows += R"({"chapter_id":)" + std::to_string(id) + R"(,"point_id":)" + std::to_string(point) +
                    R"(,"id":)" + std::to_string(firstId + point - 1) + R"(,"open":1)" + more + "},";
        return rows;
    }
    // Cuts off the comma after the last row, which JSON does not allow before the closing bracket.
    static void storeChapters(const std::string& rows) {
        storeTable("chapter", readRows("[" + rows.substr(0, rows.size() - 1) + "]"));
    }

    static void hear(MessageId id, const google::protobuf::Message& body) {
        // The partial form accepts messages whose required fields are not all set, so a test fills
        // in only what it is about.
        const std::string payload = body.SerializePartialAsString();
        findReplyHandler(id)->apply({id, 0, payload});
    }
    // Each pair is a stage's id and its packed pass info. An empty list stands for a player who
    // has won nothing; the chapters are read from their table in this case too.
    static void login(const std::vector<std::pair<int, int>>& stars) {
        InstanceInfoInit info;
        for (const auto& [stage, pass] : stars) {
            info.add_infoarray()->set_ninstanceid(stage);
            info.mutable_infoarray(info.infoarray_size() - 1)->set_npassinfo(pass);
        }
        hear(MessageId::InstanceInfoInit, info);
    }
    // Gives one number for each difficulty, also for those without stars. The stage has to be in
    // the table, as its pointer is used at once.
    std::vector<int> starsOf(int stage) const {
        const PointModel* point = chapters.getPoint(stage);
        std::vector<int> stars;
        for (const PointModel::Difficulty& difficulty : point->difficulties)
            stars.push_back(difficulty.stars);
        return stars;
    }
};

// The row with point 0 makes no stage, yet it counts as a row, so stage 8 has row 1. An enemy
// level of 0 is raised to 1, and a `hard_rate` of 15 means tenths, thus 1.5.
TEST_F(Stages, AreReadFromTheirTable) {
    storeChapters(R"({"chapter_id":1,"point_id":0,"id":7},
                     {"chapter_id":1,"point_id":4,"id":8,"enemy_level":0,"hard_rate":15,"card_drop":"{0,1,0,1,0}",
                      "AI_soldier":"{1,5,9,13,17,21}","normal_soldier":"{3}","hard_soldier":"{4}",
                      "item_drop":"{3004,1}{}{3048,2}","open_date":"{1,3,5}"},)");
    chapters.init();
    ASSERT_EQ(chapters.getChapter(1, false)->getPoints().size(), 1u);
    const PointModel& stage = *chapters.getPoint(8);
    EXPECT_EQ(stage.row, 1);
    EXPECT_EQ(stage.enemyLevel, 1);
    EXPECT_EQ(stage.difficultyCount, 2);
    EXPECT_EQ(stage.difficulties[1].rate, 1.5f);
    // The sixth soldier is cut off, since a difficulty has five places. The second difficulty
    // takes its troop from `normal_soldier`, though its rate came from `hard_rate`; places without
    // a number are 0.
    EXPECT_EQ(stage.difficulties[0].soldiers, (std::array<int, 5>{1, 5, 9, 13, 17}));
    EXPECT_EQ(stage.difficulties[1].soldiers, (std::array<int, 5>{3}));
    // The card drop is a row of flags, and the bounds are the places of the first and last 1,
    // counted from one: {0,1,0,1,0} gives 2 and 4.
    EXPECT_EQ(std::make_pair(stage.cardDropLow, stage.cardDropHigh), std::make_pair(2, 4));
    EXPECT_EQ(stage.itemDrops.front(), 3004);
    EXPECT_EQ(stage.itemDrops.back(), 3048);
    EXPECT_TRUE(stage.isOpen4Week(3));
    EXPECT_FALSE(stage.isOpen4Week(2));
}

// Pass info packs stars in pairs of bits, the first difficulty lowest: 0x1b is 01 10 11, thus 3, 2
// and 1. How many pairs are stars depends on the chapter, and what stands above them tells whether
// today's fight is used up.
TEST_F(Stages, KnowTheStarsOfThePlayerWhoLoggedInLast) {
    storeChapters(chapter(1, 4) + chapter(49, 147) + chapter(50, 150) + chapter(51, 205) + chapter(401, 401));
    storeTable("world_war_config", readRows(R"([{"id":101,"area_id":1,"map_id":1,"icon_type":0}])"));
    login({{5, 0x1b}, {205, 0x1b}, {206, 3}, {101, 2}, {401, 0x3f}, {402, 0x41}, {1, 3}});
    EXPECT_EQ(starsOf(5), (std::vector<int>{3, 2, 1}));
    // In chapter 51 only the lowest pair is stars. The rest of 0x1b is not 0, so nothing remains
    // today, while the plain 3 of stage 206 leaves one fight.
    EXPECT_EQ(starsOf(205), (std::vector<int>{3, 0, 0}));
    EXPECT_EQ(starsOf(101), (std::vector<int>{2, 0, 0}));
    EXPECT_EQ(chapters.getPoint(205)->todayRemain, 0);
    EXPECT_EQ(chapters.getPoint(206)->todayRemain, 1);
    // Chapter 401 has three pairs of stars, so the day's count begins at bit 6: 0x3f has none,
    // 0x41 has one.
    EXPECT_EQ(chapters.getPoint(401)->todayRemain, 1);
    EXPECT_EQ(chapters.getPoint(402)->todayRemain, 0);
    // The daily limit begins with chapter 50; chapter 49 has none.
    EXPECT_EQ(chapters.getChapter(49, false)->getPointModelByPointID(1)->todayRemain, PointModel::unlimited);
    EXPECT_EQ(chapters.getChapter(50, false)->getPointModelByPointID(1)->todayRemain, 1);
    // Stage 1 has no row either, but it is passed over without a message, unlike 9999 below.
    EXPECT_EQ(engine::recentMessageBoxes().size(), 0u);

    // The reset gives back the day's fight in both kinds of limited chapter.
    hear(MessageId::HeroInstanceResetAck, HeroInstanceResetAck());
    EXPECT_EQ(chapters.getPoint(205)->todayRemain, 1);
    EXPECT_EQ(chapters.getPoint(402)->todayRemain, 1);

    // The new login names none of the earlier stages, so their stars must go, or the next player
    // would inherit them. Round brackets make a vector of three zeros; braces would make one
    // holding a 3.
    login({{9999, 3}});
    for (const int stage : {5, 205, 101, 402}) EXPECT_EQ(starsOf(stage), std::vector<int>(3)) << stage;
    EXPECT_EQ(chapters.getPoint(101)->todayRemain, PointModel::unlimited);
    EXPECT_EQ(engine::recentMessageBoxes().size(), 1u) << "a stage that nobody knows";
}

// A chapter opens when every stage before it is won, on whichever difficulty: 0x30 gives stage 4
// stars on the third alone, and that is enough to open chapter 3.
TEST_F(Stages, OpenOneAfterTheOther) {
    storeChapters(chapter(1, 1, R"(,"level_need":5)") + chapter(2, 4) + chapter(3, 7) + chapter(51, 201));
    setLevel(4);
    login({{1, 1}, {2, 1}, {3, 1}, {4, 0x30}, {5, 1}, {6, 1}});
    EXPECT_EQ(chapters.getChapterOpenNum(CHAPTER_MODE_NORMAL), 3);
    EXPECT_TRUE(chapters.isChapterCanFight(3));
    EXPECT_FALSE(chapters.isChapterCanFight(4));
    const struct {
        int stage, level;
        // The level of 5 in the rows of chapter 1 holds back the stage that follows, not the stage
        // itself: stage 1 can be fought on level 1, while stage 4 needs level 5 though its own row
        // names none. Stage 8 fails because 7 is not won, and 10 has no row.
        bool canFight;
    } cases[] = {{1, 1, true},  {4, 4, false}, {4, 5, true},   {5, 9, true},
                 {8, 9, false}, {9, 9, false}, {10, 9, false}, {201, 99, false}};
    for (const auto& [stage, level, canFight] : cases) {
        setLevel(level);
        EXPECT_EQ(chapters.isPointCanFight(stage), canFight) << stage << " on level " << level;
    }
    // One closed stage is enough to close its whole chapter.
    chapters.getChapter(3, false)->getPointModelByPointID(2)->open = false;
    EXPECT_EQ(chapters.getChapterOpenNum(CHAPTER_MODE_NORMAL), 2);
}

// Row 15 asks for level 12, and until then chapter 51 and its first stage stay shut. Chapter 99 is
// not held back by it. Once the level is reached, stage 201 needs no earlier win.
TEST_F(Stages, HeroChaptersWaitForTheirFeature) {
    storeChapters(chapter(51, 201));
    storeTable("system_open_control", readRows(R"([{"id":15,"level_limit":12}])"));
    setLevel(11);
    login({});
    models.getLimitModelMgr()->init();
    EXPECT_EQ(chapters.getChapterOpenNum(CHAPTER_MODE_HERO), 0);
    EXPECT_FALSE(chapters.isChapterCanFight(51));
    EXPECT_TRUE(chapters.isChapterCanFight(99));
    EXPECT_FALSE(chapters.isPointCanFight(201));
    setLevel(12);
    // Without this notice the feature would still be shut, as setLevel() alone tells nobody.
    engine::notices().post("NOTIFY_LIMIT_UPDATE");
    EXPECT_EQ(chapters.getChapterOpenNum(CHAPTER_MODE_HERO), 1);
    EXPECT_TRUE(chapters.isChapterCanFight(51));
    EXPECT_TRUE(chapters.isPointCanFight(201));
}

// With `true`, a chapter that does not exist yet is made, if its number has a place. 0 and 150 are
// refused with a message box, 600 without one.
TEST_F(Stages, ChaptersHaveTheirPlaces) {
    const struct {
        int id;
        bool made, reported;
    } cases[] = {{0, false, true},   {50, true, false},  {99, true, false},
                 {100, true, false}, {150, false, true}, {201, true, false},
                 {300, true, false}, {500, true, false}, {600, false, false}};
    for (const auto& [id, made, reported] : cases) {
        engine::clearRecentMessageBoxes();
        EXPECT_EQ(chapters.getChapter(id, true) != nullptr, made) << id;
        EXPECT_EQ(!engine::recentMessageBoxes().empty(), reported) << id;
    }
    // Six chapters were made above but the map holds two, so the others are kept elsewhere.
    EXPECT_EQ(chapters.getChapterMap().size(), 2u);
}

// Bonuses are sorted by the stars they need, so 70 with its 5 stars comes first. The one for
// chapter 9 does not turn up in chapter 1.
TEST_F(Stages, StarsEarnRewardsOnce) {
    storeChapters(chapter(1, 1));
    storeTable("chapter_star", readRows(R"([{"id":32,"chapter":1,"star":10},{"id":33,"chapter":1,"star":10},
        {"id":70,"chapter":1,"star":5,"item":"{3001,2}{3002}{3001,9}"},{"id":2,"chapter":9,"star":1}])"));
    login({});
    ChapterStarShopFlagAck flags;
    // Each number carries 32 flags, and bonus n has bit n - 1 counted across them. The top bit of
    // the first number is therefore bonus 32, and the lowest of the second is 33. Bonus 70 would
    // be in a third number, which is not sent, so it counts as unclaimed.
    flags.add_arrchapterflag(static_cast<int>(0x80000000));
    flags.add_arrchapterflag(0);
    hear(MessageId::ChapterStarShopFlagAck, flags);
    std::vector<std::pair<int, bool>> rewards;
    for (const ChapterBonus& bonus : chapters.getChapter(1, false)->getBonuses())
        rewards.emplace_back(bonus.id, bonus.claimed);
    EXPECT_EQ(rewards, (std::vector<std::pair<int, bool>>{{70, false}, {32, true}, {33, false}}));
    // A group without an amount is skipped, and for an item named twice the first amount holds: 2,
    // not 9.
    EXPECT_EQ(chapters.getChapter(1, false)->getChapterBonus(70)->items, (std::map<int, int>{{3001, 2}}));
}

class Limits : public Stages {
  protected:
    // Row 3 needs both level 2 and a win in stage 2, since `chapter_limit` holds a stage's id. The
    // observer notes each feature that opens, in order.
    Limits() {
        storeChapters(chapter(1, 1, R"(,"point_name":"Ford")"));
        storeTable("system_open_control", readRows(R"([{"id":1,"level_limit":3},{"id":2,"level_limit":10},
                                {"id":3,"level_limit":2,"chapter_limit":2,"descript":"Sweeping"}])"));
        engine::notices().observe<LimitModel>(
            &listener, "NOTIFY_LIMIT_OPEN",
            [this](const LimitModel& feature) { opened.push_back(feature.getLimitModelID()); });
    }
    LimitModelMgr& limits = *models.getLimitModelMgr();
    engine::Object listener;
    std::vector<int> opened;
};

// Nothing is open before init(). What the player has already reached opens there without news, and
// later openings are told once, however often the update is posted.
TEST_F(Limits, FeaturesOpenWithLevelsAndStages) {
    EXPECT_FALSE(limits.checkLimit(1));
    setLevel(5);
    login({});
    limits.init();
    EXPECT_TRUE(limits.checkLimit(1));
    EXPECT_FALSE(limits.checkLimit(2));
    EXPECT_EQ(opened, std::vector<int>()) << "it was open before";
    setLevel(10);
    for (int i = 0; i < 2; ++i) engine::notices().post("NOTIFY_LIMIT_UPDATE");
    EXPECT_EQ(opened, std::vector<int>{2});
    // Level 10 has long been enough for feature 3, so this star is the last thing it was waiting
    // for.
    chapters.getPoint(2)->difficulties[0].stars = 1;
    engine::notices().post("NOTIFY_LIMIT_UPDATE");
    EXPECT_EQ(opened, (std::vector<int>{2, 3}));

    // Has to come before the next player's init(); otherwise feature 1 could stay open for
    // somebody on level 1.
    limits.reset();
    EXPECT_FALSE(limits.checkLimit(1));
    EXPECT_EQ(limits.getLimitModel(1), nullptr);
    setLevel(1);
    limits.init();
    EXPECT_FALSE(limits.checkLimit(1)) << "the next player has not come so far";
}

// This table replaces the one from the constructor. Four doors are open although it has no row for
// them, but a missing row does not open everything: the blacksmith stays shut.
TEST_F(Limits, SomeDoorsNeedNoRow) {
    storeTable("system_open_control", readRows(R"([{"id":14,"level_limit":10}])"));
    setLevel(5);
    login({});
    limits.init();
    for (const Feature door : {Feature::mail, Feature::tavern, Feature::chat, Feature::rankings})
        EXPECT_TRUE(isOpen(door)) << static_cast<int>(door);
    EXPECT_FALSE(isOpen(Feature::guild)) << "a row that is there holds";
    EXPECT_FALSE(isOpen(Feature::blacksmith));
}

TEST_F(Limits, AClosedFeatureTellsWhatItTakes) {
    struct Tips : Front {
        // Registering here and leaving in the destructor takes the pointer back however the test
        // ends.
        Tips() { set(this); }
        ~Tips() override { set(nullptr); }
        void popTip(const std::string& markup, TipKind) override { shown.push_back(markup); }
        std::vector<std::string> shown;
    } tips;
    setLevel(1);
    login({});
    // With no features read yet there is no text to show, so the tip is only "Exception". The
    // second call, with `false`, stays silent; that is why three calls leave two tips.
    EXPECT_FALSE(limits.checkLimit(3, true));
    limits.init();
    EXPECT_FALSE(limits.checkLimit(3, false));
    EXPECT_FALSE(limits.checkLimit(3, true));
    EXPECT_EQ(tips.shown,
              (std::vector<std::string>{"<f c=255,36,100 s=30 />Exception",
                                        "<f c=255,255,255 s=30 />Sweeping<f c=255,0,0 s=30 />: locked\n"
                                        "<f c=255,255,255 s=30 />Reach level <f c=255,0,0 s=30 />2\n"
                                        "<f c=255,255,255 s=30 />Win the stage <f c=255,0,0 s=30 />1-Ford"
                                        "<f c=255,255,255 s=30 /> to open it."}));
}

class LevelConfig : public Stages {
  protected:
    // One empty row each keeps these tables from being empty when loadData() reads them. The enemy
    // table has two rows, for levels 1 and 2.
    LevelConfig() {
        for (const char* name :
             {"mission",      "vip_config",       "world_boss",       "wins_bonus", "guild",
              "guild_title",  "guild_exp_get",    "guild_banquet",    "active",     "card_point_shop",
              "card_chip",    "gem_find_rmb",     "six_star_upgrade", "chapter",    "battle_build",
              "lang_txt",     "soldier_descript", "chapter_ai_hero",  "week_sign",  "world_boss_config",
              "client_config"})
            storeTable(name, readRows("[{}]"));
        storeTable("soldier", readRows(R"([{"id":1,"series_id":1},{"id":9,"series_id":3}])"));
        storeTable(
            "chapter_enemy_level",
            readRows(R"([{"dmg":1,"hp":1,"recommend_power":1},{"dmg":301,"hp":1001,"recommend_power":7}])"));
        models.getSoldierModelMgr()->init();
        global.setInGame(true);
        global.setStagePassID(1);
        stage->difficulties[1].rate = 1.5f;
    }
    GameGlobal& global = *GameGlobal::instance();
    engine::Ref<PointModel> stage = engine::Ref<PointModel>::adopt(new PointModel);
};

// The row of the enemy's level is multiplied by the rate of the difficulty and cut to a whole
// number: 301 * 1.5 = 451.5 gives 451, and 7 * 1.5 gives 10. Levels 0 and 3 have no row and get
// fixed values without the rate. So does the world war, although row 2 exists.
TEST_F(LevelConfig, WeighsTheEnemy) {
    const struct {
        PVEMode mode;
        int enemyLevel, difficulty, dmg, hp, power;
    } cases[] = {{PVE_MODE_CHAPTER, 2, 1, 451, 1501, 10},
                 {PVE_MODE_WORLD_BOSS, 2, 0, 301, 1001, 7},
                 {PVE_MODE_CHAPTER, 0, 1, 300, 2100, 600},
                 {PVE_MODE_CHAPTER, 3, 1, 300, 2100, 600},
                 {PVE_MODE_WORLD_WAR, 2, 1, 300, 2100, 600}};
    global.setCurPointModel(stage);
    for (const auto& [mode, enemyLevel, difficulty, dmg, hp, power] : cases) {
        stage->enemyLevel = enemyLevel;
        global.setPVEMode(mode);
        global.g_level_id = difficulty;
        QXLevelConfig config(1, 1);
        EXPECT_TRUE(config.loadData(true));
        EXPECT_EQ(std::make_tuple(config.getAI_DMG(), config.getAI_HP(), config.getAI_Power()),
                  std::make_tuple(dmg, hp, power))
            << mode << ' ' << enemyLevel;
    }
}

// The stage's enemy level plays no part here. The expected values are a tenth and seven tenths of
// the card's damage of 198, cut to whole numbers: 19.8 and 138.6.
TEST_F(LevelConfig, AGuildDungeonIsAsStrongAsThePlayer) {
    const auto card = engine::Ref<CardModel>::adopt(new CardModel);
    card->setDmg(2 * 99);
    global.players[OWNER_PLAYER].fightCards()[0].addCard(card);
    global.setCurPointModel(stage);
    global.setPVEMode(PVE_MODE_GUILD_DUNGEON);
    QXLevelConfig config(300, 1);
    EXPECT_TRUE(config.loadData(true));
    EXPECT_EQ(std::make_pair(config.getAI_DMG(), config.getAI_HP()), std::make_pair(19, 138));
}

TEST_F(LevelConfig, ADuellistBringsHisOwnTroops) {
    storeTable("skill", readRows(R"([{"id":1,"series":"1,1","max_level":5}])"));
    PseudoInstantPVPEnemy duellist;
    General& general = *duellist.mutable_statistics()->add_generals();
    general.set_model(4);
    general.set_hp(1400);
    general.set_dmg(20);
    general.set_armytype(9);
    // Soldier 77 is not in the soldier table, and this general adds no card to the enemy's.
    duellist.mutable_statistics()->add_generals()->set_armytype(77);
    for (const int skill : {0, 1, 2}) {
        duellist.mutable_skill()->add_arrskill()->set_lskillid(skill);
        // The skill's number also serves as the index of the entry just added, which works because
        // the skills run from 0 without a gap. Only skill 1 has a row.
        duellist.mutable_skill()->mutable_arrskill(skill)->set_lskilllevel(3);
    }
    arena().setRTPKEnemy(duellist);
    global.setCurPointModel(stage);
    global.setPVEMode(PVE_MODE_RTPK);
    QXLevelConfig config(301, 1);
    EXPECT_TRUE(config.loadData(true));
    QXPlayer& enemy = global.players[OWNER_ENEMY];
    EXPECT_EQ(enemy.getPowerNum(), 110);
    EXPECT_EQ(enemy.getSoldierID(SOLDIER_CAVALRY), 9);
    EXPECT_EQ(enemy.getGameSkill(0), nullptr);
    EXPECT_EQ(enemy.getGameSkill(1)->getLevel(), 3);
    // Loading again must replace the enemy's cards; if it added to them, the count would be 2.
    EXPECT_TRUE(config.loadData(true));
    EXPECT_EQ(enemy.getFightCardNum(), 1) << "he came once";
}

// Group 5 is needed for the map and group 6 through the world boss table. loadData() fails, but
// not at the first gap: one call asks for both, so the player need not wait for them one after the
// other.
TEST_F(LevelConfig, EveryMissingGroupIsAskedForAtOnce) {
    storeTable("resmanagement",
               readRows(R"([{"id":5,"path":"a.zip","isnet":true},{"id":6,"path":"b.zip","isnet":true}])"));
    JsonConfig::instance()->mkResDir();
    stage->mapId = 5;
    stage->aiHeroes = {0, 1, 10001, 10005};
    storeTable("world_boss_config", readRows(R"([{"anim_res_id":6}])"));
    global.setCurPointModel(stage);
    EXPECT_FALSE(QXLevelConfig(1, 1).loadData(true));
    EXPECT_EQ(global.g_loadRequests.size(), 2u);
}

}  // namespace
