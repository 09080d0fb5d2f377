// Whole battles: what their scripts do, and how they end.

#include <algorithm>
#include <numeric>

#include "Classes/config/qx_level_config.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "engine/app/director.h"
#include "engine/base/log.h"
#include "engine/base/memory.h"
#include "engine/script/script_engine.h"
#include "engine/script/script_limits.h"
#include "tests/support/field.h"

namespace {

// Plays battles from stage scripts in Lua, to their end or to a given moment, then checks the
// result, the record and the script's globals. fight() starts a battle with a script, and while
// run() lets time pass, functions such as TimeOut1 or HeroOut are called in that script.
// fromScript() reads what they have counted. Tables, stage settings and listeners are set before
// fight(), and a test with a listener of its own drops the battle before the listener goes.
class Stages : public Field {
  protected:
    void finish(float seconds) {
        EXPECT_TRUE(run(seconds, [&] { return battle->getGameState() == BATTLE_REPORTED; }));
    }
    template <class Value>
    Value fromScript(const char* name) {
        return static_cast<Value>(engine::scripts().find(name).number());
    }
};

TEST_F(Stages, AreWonByTakingTheEnemysCity) {
    fight(R"(
        Chapter7.wintable = {PlayerStrongholdNum = 2}
        function Chapter7.Star(chapter) return 1, 0, chapter:GetUseTime() end
        function Chapter7.Init(chapter) chapter:Summon(2, 1, 1) end)");
    for (const int type : {2, 1, 0}) ASSERT_TRUE(battle->recruit(city(westId), type));
    battle->order(city(westId).garrison(), city(eastId).getGamePosition());
    finish(400);
    EXPECT_TRUE(battle->hasWon());
    EXPECT_EQ(battle->stars(), 2);
    // Star returns 1, 0 and the time used, and whatever is not zero earns a star: here the first
    // and the third.
    EXPECT_EQ(battle->starFlags(), (std::array<bool, 3>{true, false, true}));
    EXPECT_GT(battle->record().aidata_size(), 0) << "the enemy has fought";
}

TEST_F(Stages, GiveALearnerAllTheirStars) {
    struct Lesson : BattleEvents {
        bool isLesson() const override { return true; }
    } lesson;
    events = &lesson;
    fight(R"(
        Chapter7.wintable = {PlayerStrongholdNum = 1}
        function Chapter7.Star(chapter) return 1, 0, 0 end)");
    // One city is enough and the player holds it from the start, so this battle is won without a
    // fight.
    finish(10);
    EXPECT_EQ(battle->stars(), 3);
    // The listener dies with this function, before the fixture's battle would.
    battle = nullptr;
}

TEST_F(Stages, AreLostForAReason) {
    // Each script leads to a different end: the time runs out, a strong army takes the only city,
    // or the guest is killed after three seconds while the city still stands.
    const struct {
        const char* name;
        const char* script;
        int timeLimit, reason;
    } cases[] = {
        {"late", "Chapter7.wintable = {PlayerStrongholdNum = 2}", 5, LOSE_TIMEOVER},
        {"no city left", R"(Chapter7.wintable = {PlayerStrongholdNum = 2}
                         function Chapter7.Init(chapter) chapter:SummonArmy(20, 3, 0, 9000, 90000, 5)
                         chapter:ArmyMove(5, 1) end)",
         0, LOSE_TOOWEAK},
        {"the guest fell",
         R"(Chapter7.wintable = {PlayerStrongholdNum = 2}; Chapter7.losetable = {HeroDead = {1}}
                           function Chapter7.Init(chapter) chapter:SummonFriendHero(20, 1, 0, 1, 1) end
                           Chapter7.TimeCountNum, Chapter7.TimeCount1 = 1, 30
                           function Chapter7.TimeOut1(chapter) chapter:KillHero(1) end)",
         0, LOSE_NPCDEAD},
    };
    storeTable("chapter_ai_hero", readRows(R"([{"id":1,"dmg":10,"hp":100,"anim_res_id":1}])"));
    for (const auto& [name, script, timeLimit, reason] : cases) {
        // Set before the battle is built. A 0 must not count as a limit, or the last two cases
        // would be lost for time.
        stage->timeLimit = timeLimit;
        fight(script);
        finish(200);
        EXPECT_FALSE(battle->hasWon()) << name;
        EXPECT_EQ(battle->stars(), 0) << name;
        EXPECT_EQ(battle->getLoseReason(), reason) << name;
    }
}

TEST_F(Stages, SendGeneralsWhoseEndDecides) {
    storeTable("chapter_ai_hero",
               readRows(R"([{"id":1,"dmg":10,"hp":100,"anim_res_id":1,"deadspeak":"Alas!"}])"));
    fight(R"(
        Chapter7.wintable = {HeroDead = {1}}
        dead, fights, half = 0, 0, 0
        function Chapter7.Init(chapter) chapter:SummonHero(20, 1, 0, 1) end
        function Chapter7.ChapterSquadDead(chapter, side, id) dead = dead + side * 100 + id end
        function Chapter7.SquadInFight(chapter, side, id, target, isSquad) fights = fights + isSquad end
        Chapter7.TimeCountNum, Chapter7.TimeCount1, Chapter7.TimeCount2 = 2, 10, 5
        function Chapter7.TimeOut2(chapter) half = half + 1 end
        function Chapter7.TimeOut1(chapter) chapter:HeroSpeak(1, "Come!") end)");
    run(2.02f);
    EXPECT_EQ(battle->getGameState(), BATTLE_RUNNING);
    EXPECT_EQ(fromScript<int>("half"), 3);
    squad(OWNER_PLAYER, 1, {280, 40});
    finish(60);
    EXPECT_TRUE(battle->hasWon());
    // Side 1 times 100 plus id 1. A second report of the same death would make it 202.
    EXPECT_EQ(fromScript<int>("dead"), 101);
    EXPECT_GT(fromScript<int>("fights"), 0);
}

// Whatever his leaving makes of him.
TEST_F(Stages, LetAGuestLeaveHisCityOnce) {
    // Each is run inside HeroOut, so the hero changes sides or dies while he is still on his way
    // out. That must not set off HeroOut again.
    const char* const left[] = {"c:ChangeOwner(1, 1)", "c:ChangeOwner(1, 3)", "c:KillHero(1)"};
    storeTable("chapter_ai_hero", readRows(R"([{"id":1,"dmg":10,"hp":100,"anim_res_id":1}])"));
    for (const char* script : left) {
        SCOPED_TRACE(script);
        // He goes into city 1 at the start and is sent to city 2 after forty seconds, when the
        // timer of 400 tenths fires.
        fight(std::string(openEnd) + R"(
            function Chapter7.Init(c) c:SummonFriendHero(20, 1, 0, 1, 1) c:ChangeOwner(1, 2) c:MoveHero(1, 1) end
            Chapter7.TimeCountNum, Chapter7.TimeCount1, out = 1, 400, 0
            function Chapter7.TimeOut1(c) c:MoveHero(1, 2) end
            function Chapter7.HeroOut(c) out = out + 1 )" +
              script + " end");
        run(60);
        EXPECT_EQ(fromScript<int>("out"), 1);
    }
}

// He is driven out of a city that is taken, or replaced.
TEST_F(Stages, LetAGuestRebuildTheCityThatHeLeaves) {
    storeTable("chapter_ai_hero", readRows(R"([{"id":1,"dmg":10,"hp":100,"anim_res_id":1}])"));
    for (const bool taken : {true, false}) {
        SCOPED_TRACE(taken);
        fight(std::string(openEnd) + R"(
            function Chapter7.Init(c) c:SummonFriendHero(20, 1, 0, 1, 1) c:ChangeOwner(1, 2) c:MoveHero(1, 1) end
            out = 0
            function Chapter7.HeroOut(c) out = out + 1 c:Build(1, 0, 1) end)");
        run(30);
        // 4000 is the city's full strength, so a single blow takes it. Either way HeroOut builds
        // on the same site while the change is still going on.
        if (taken)
            city(westId).changeHP(-4000, squad(OWNER_ENEMY, 1, {280, 40}), false);
        else
            battle->replaceBuild(city(westId), 1, OWNER_PLAYER);
        EXPECT_EQ(fromScript<int>("out"), 1);
        // The building is asked for anew, since the earlier one has been replaced. Each side must
        // list just its one city, with no entry left over from the change.
        EXPECT_THAT(player.keyBuildings(), testing::ElementsAre(battle->getBuilding(westId)));
        EXPECT_THAT(battle->side(OWNER_ENEMY).keyBuildings(),
                    testing::ElementsAre(battle->getBuilding(eastId)));
    }
}

TEST_F(Stages, MeetTheBossAsTheOthersLeftHim) {
    storeTable("chapter_ai_hero", readRows(R"([{"id":1,"dmg":10,"hp":100,"anim_res_id":1}])"));
    global.setPVEMode(PVE_MODE_WORLD_BOSS);
    global.setWorldBossID(1);
    global.setWorldBossCurHP(5000);
    global.setWorldBossMaxHP(9000);
    fight("function Chapter7.Init(chapter) chapter:SummonHero(20, 1, 0, 1) end");
    Squad* boss = battle->getSquadByScriptID(1);
    ASSERT_TRUE(boss);
    // 5000 * 100 / 9000 is 55.5, cut to 55.
    EXPECT_EQ(boss->hpPercent(), 55);
    boss->changeHP(-10, nullptr, false);
    EXPECT_EQ(boss->getHp(), 4990);
    // Only the damage of this battle counts, not the 4000 points that were missing before.
    EXPECT_EQ(battle->getBossDamage(), 10);
}

TEST_F(Stages, WaitWhileAGeneralSpeaks) {
    fight("Chapter7.wintable = {PlayerStrongholdNum = 2}");
    engine::scripts().runText(R"(Chapter:HeroHalfSpeak("a.png", 1, "Halt!", "", 2))");
    run(1.9f);
    // The speech lasts two seconds, and the battle's clock stands still meanwhile. Of the 3.1
    // seconds run in all, 1.1 count, which gives 1 below.
    EXPECT_EQ(battle->getUseTime(), 0);
    run(1.2f);
    EXPECT_EQ(battle->getUseTime(), 1);
}

TEST_F(Stages, AreSilentOnceTheyAreDecided) {
    struct Ear : BattleEvents {
        void heroTalks(const std::string&, const std::string&, int) override { talks = true; }
        void heroTalkEnded() override { talks = false; }
        bool talks = false;
    } ear;
    events = &ear;
    fight("Chapter7.wintable = {PlayerStrongholdNum = 2}");
    const auto speak = [] {
        engine::scripts().runText(R"(Chapter:HeroHalfSpeak("a.png", 1, "Halt!", "", 9))");
    };
    speak();
    EXPECT_TRUE(ear.talks);
    // No time has passed, so the nine seconds of the speech are far from over; it is the end of
    // the battle that cuts it off.
    battle->gameOver(false, false);
    EXPECT_FALSE(ear.talks);
    speak();
    EXPECT_FALSE(ear.talks) << "it would lie over the result";
    battle = nullptr;
}

// Two at once, each on its own sides and dice, go as one does alone.
TEST_F(Stages, RunBesideEachOther) {
    // Hides the fixture's class of that name. Members are destroyed from the last to the first, so
    // the battle goes before the dice and the sides that it was given by address.
    struct Field {
        std::vector<QXPlayer> sides = std::vector<QXPlayer>(3);
        QXRandGen dice{99};
        engine::Ref<Battle> battle;
        std::string record;
    };
    open(R"(Chapter7.wintable = {PlayerStrongholdNum = 2}
        Chapter7.TimeCountNum, Chapter7.TimeCount1 = 1, 80
        function Chapter7.TimeOut1(chapter) chapter:Summon(2, 0, 1) chapter:Move(2, 1, 9) end)");
    battle = nullptr;
    const auto begin = [this](Field& field) {
        for (QXFightCard& line : field.sides[OWNER_PLAYER].fightCards()) line.addCard(general(100, 1000));
        BattleSetup setup;
        setup.stage = stage;
        setup.sides = &field.sides;
        setup.dice = &field.dice;
        field.battle = Battle::create(setup);
        field.battle->startFight();
    };
    const auto go = [](Field& field, int recruits) {
        if (recruits > 0) field.battle->recruit(*field.battle->getBuilding(westId), 0);
        for (int step = 0; step < 300; ++step) field.battle->step();
        for (const auto& squad : field.battle->squads())
            field.record +=
                std::to_string(squad->getPosition().x) + ' ' + std::to_string(squad->getHp()) + ' ';
    };
    Field alone, first, second;
    begin(alone);
    for (int part = 0; part < 6; ++part) go(alone, part % 2);
    alone.battle = nullptr;
    begin(first);
    begin(second);
    // The battles take turns, 300 steps each, so dice, timers or script state held in common would
    // lead the first away from the lone one. The second never recruits and must therefore differ,
    // although its seed is the same.
    for (int part = 0; part < 6; ++part) {
        go(first, part % 2);
        go(second, 0);
    }
    EXPECT_GT(alone.record.size(), 100u);
    EXPECT_EQ(first.record, alone.record);
    EXPECT_NE(second.record, alone.record);
    // Ending one battle must not take the other's script with it, though both run in the same
    // engine.
    second.battle = nullptr;
    engine::releaseFrameObjects();
    go(first, 0);
    go(first, 0);
    EXPECT_GT(first.battle->squads().size(), 1u) << "its script still runs";
    first.battle = nullptr;
    engine::releaseFrameObjects();  // the sides end here
}

TEST_F(Stages, BadScriptsHarmNobody) {
    // The endless loop in TimeOut1 ends only when the engine's patience does, so that is cut to a
    // tenth of a second.
    const std::chrono::milliseconds usual =
        std::exchange(engine::scriptPatience, std::chrono::milliseconds(100));
    // Shut down so that fight() starts the engine again under the short limit, which is lifted
    // before any time runs.
    engine::scripts().shutDown();
    // Three kinds of bad script: one that never returns, one with a wrong type, and one with
    // values out of range. A timer of 1 fires each tenth of a second, so half a second reaches
    // them all.
    fight(R"(Chapter7.wintable = {PlayerStrongholdNum = 2}
        Chapter7.TimeCountNum, Chapter7.TimeCount1, Chapter7.TimeCount2, Chapter7.TimeCount3 = 3, 1, 1, 1
        function Chapter7.TimeOut1(chapter) while true do end end
        function Chapter7.TimeOut2(chapter) chapter:Summon("many") end
        function Chapter7.TimeOut3(chapter)
            chapter:Summon(2, 1, 2000000000)
            chapter:GetSquadData(9, 9) chapter:GetStronghold(-1, 1) chapter:GetSkillData(0)
            chapter:CastSkillEx(1, 1, 7, 0, 0) chapter:SetStrongholdHp(1, 0) chapter:Build(1, 11, 77)
            chapter:KillHero(0) chapter:HeroSpeakByType(1, 99)
        end)");
    engine::scriptPatience = usual;
    run(0.5f);
    EXPECT_EQ(battle->getGameState(), BATTLE_RUNNING);
    EXPECT_EQ(city(westId).hp(), 4000);
}

// Each in every step, with calls that alone are harmless.
TEST_F(Stages, GoOnWithoutAScriptThatFillsTheMemory) {
    constexpr size_t mostMemory = 500 << 20, mostSquads = 3000;
    // Per call the first adds 15 texts of 100,000 characters, the second one text of 8 million,
    // and the third 50 squads. The last casts a skill whose own timer then summons the squads.
    const char* const scripts[] = {
        "function Chapter7.TimeOut1(c) for i = 1, 15 do c:Chest(1, 1, 120, 0, long) end end",
        "function Chapter7.TimeOut1(c) c:PrintToScreen(('a\\n'):rep(4e6), 1) end",
        "function Chapter7.TimeOut1(c) c:Summon(2, 1, 50) end",
        "function Chapter7.TimeOut1(c) if not cast then cast = true c:CastSkill(1, 1) end end",
    };
    storeTable("skill", readRows(R"([{"id": 1, "series": "1,1", "max_level": 1, "lua_script":
        "Skill1.TimeCountNum = 1 function Skill1.KeepTime() return 99 end
         function Skill1.TimeOut1() Chapter:Summon(2, 1, 50) end"}])"));
    // However slow the machine, it is not their time that runs out.
    const std::chrono::milliseconds usual = std::exchange(engine::scriptPatience, std::chrono::hours(1));
    const auto messages = [] {
        return std::count_if(engine::recentLog().begin(), engine::recentLog().end(), [](const auto& line) {
            return line.find("fills the game's memory") != std::string::npos;
        });
    };
    for (const char* script : scripts) {
        SCOPED_TRACE(script);
        engine::clearRecentLog();
        // The single value goes to long, so cast starts as nil and the skill is cast just once.
        // TimeCount1 stays unset, which lets TimeOut1 run in every step, while TimeOut2 comes each
        // tenth of a second.
        fight(std::string(openEnd) +
              " local long, cast = ('x'):rep(1e5) Chapter7.TimeCountNum, Chapter7.TimeCount2 = 2, 1"
              " function Chapter7.TimeOut2(c) heard = c:GetUseTime() + 1 end " +
              script);
        // Stops at the message, or else at the bounds, so that a failure does not use up the
        // machine's memory.
        run(60, [&] {
            return messages() > 0 || engine::heldMemory() > mostMemory ||
                   battle->squads().size() > mostSquads;
        });
        // Cleared only now, so that just a later call of TimeOut2 can set it. The script adds 1
        // because the time used may still be 0.
        engine::scripts().set("heard", 0);
        run(0.2f);
        EXPECT_EQ(messages(), 1);
        EXPECT_LT(engine::heldMemory(), mostMemory);
        EXPECT_EQ(battle->getGameState(), BATTLE_RUNNING);
        EXPECT_GT(fromScript<int>("heard"), 0) << "its other timers go on, too";
        battle = nullptr;
        engine::director().shutDown();
    }
    engine::scriptPatience = usual;
}

TEST_F(Stages, WithoutAGroundAreNotFought) {
    // Nothing at all, broken XML, and a well-formed map that has no layer.
    const char* maps[] = {
        "", "<map", R"(<map orientation="orthogonal" width="1" height="1" tilewidth="8" tileheight="8"/>)"};
    open();
    for (const char* map : maps) {
        storeFile("field.tmx", map);
        battle = nullptr;
        EXPECT_EQ(Battle::CreateWithLevel(), nullptr) << map;
        // A battle that could not be created must not be left behind as the running one.
        EXPECT_EQ(Battle::running(), nullptr) << map;
    }
}

// One expression each, in this order, on a field where the player has two squads in his city.
TEST_F(Stages, ScriptsAskAndAct) {
    storeTable("chapter_ai_hero", readRows(R"([{"id":1,"dmg":10,"hp":100,"anim_res_id":1}])"));
    fight("Chapter7.wintable = {PlayerStrongholdNum = 9}");
    for (const int type : {0, 1}) ASSERT_TRUE(battle->recruit(city(westId), type));
    // The rows build on each other: hero 1 is summoned, goes over to side 3, is found there and is
    // killed; army 6 is counted and then killed. Army 7 shows that a refused summons leaves
    // nothing. In GetSquadData the nine soldiers come to 900 and 9000, and their general has 100
    // and 1000.
    const struct {
        const char* expression;
        const char* result;
    } cases[] = {
        {"GetStronghold(2, 1)", "1"},
        {"GetLargestStronghold(2)", "1"},
        {"GetLargestStronghold(1)", "0"},
        {"GetSmallestStronghold(1)", "2"},
        {"GetSoldierNum(1)", "2"},
        {"GetStrongholdSide(1, 2)", "true"},
        {"StrongholdInbattle(1)", "false"},
        {"GetSquadData(2, 1)", "1 900 9000 1 100 1000 0 0 0"},
        {"GetSkillData(2)", "0 0 0 0 0 0"},
        {"GetHpByLevel()", "10000"},
        {"GetPlayerCardId(1)", "true"},
        {"SummonHero(20, 1, 0, 1)", ""},
        {"ArmyExist(1)", "true"},
        {"GetHeroOwner(1)", "1"},
        {"ChangeOwner(1, 3)", ""},
        {"GetHeroOwner(1)", "3"},
        {"GetEnemyPos(3)", "296 40"},
        {"SummonArmy(2, 1, 0, 10, 100, 6)", ""},
        {"GetSoldierNum(2)", "1"},
        {"SummonArmy(99, 1, 0, 10, 100, 7)", ""},
        {"ArmyExist(7)", "false"},
        {"KillHero(6)", ""},
        {"HeroDeadId(6)", "true"},
        {"SetHeroState(1, 2)", ""},
        {"KillHero(1)", ""},
        {"HeroDeadId(1)", "true"},
        {"Build(1, 11, 9)", ""},
        {"FieldLimitEx(1, 1)", ""},
        {"EnemyAimInBldCircle(1, 50)", "0"},
        {"Chest(1, 1, 5, 0, '')", ""},
        {"IsFight(2)", "false"},
        {"Monster(1)", ""},
        {"SummonHero(2, 1, nil, 0)", ""},
        {"SetInitRes(250, 250)", ""},
    };
    for (const auto& [expression, result] : cases) {
        // The results are gathered in a table, turned into text and joined by blanks, so a call
        // without a result gives an empty string. A nil would end the loop early.
        const std::string call =
            std::string("local t = {Chapter:") + expression +
            "}; for i, v in ipairs(t) do t[i] = " + "tostring(v) end; result = table.concat(t, ' ')";
        ASSERT_TRUE(engine::scripts().runText(call)) << expression;
        EXPECT_EQ(engine::scripts().find("result").text(), result) << expression;
    }
    EXPECT_EQ(enemy.getStageTroops()->hp, 1000) << "an army's strength is its own";
    EXPECT_EQ(city(westId).satellites().at(0)->type(), BUILD_WELL);
    EXPECT_EQ(player.getResRate().mana, 3) << "the well gives at once";
    EXPECT_EQ(battle->record().chestnum(), 1);
    const auto& meals = battle->record().foodconsumearray();
    // What was eaten before SetInitRes gave 250 is added to the maximum.
    EXPECT_EQ(battle->record().foodmax(), 250 + std::accumulate(meals.begin(), meals.end(), 0))
        << "nobody has eaten more than there was";
}

// Orders come at the same steps, frames as they like.
TEST_F(Stages, RunAlikeAtAnyFrameRate) {
    const auto play = [this](int framesPerSecond) {
        global.setSeed(99);
        fight(R"(Chapter7.wintable = {PlayerStrongholdNum = 2}
            Chapter7.TimeCountNum, Chapter7.TimeCount1 = 1, 80
            function Chapter7.TimeOut1(chapter) chapter:Summon(2, 0, 1) chapter:Move(2, 1, 9) end)");
        std::string record;
        for (int second = 0; second < 120; ++second) {
            // The type goes round from 0 to 4 and starts again at 50 seconds. Orders are given
            // only between whole seconds, a moment that each of the frame rates reaches.
            if (second % 10 == 0) battle->recruit(city(westId), second / 10 % 5);
            if (second % 30 == 20) battle->order(city(westId).garrison(), city(eastId).getGamePosition());
            // The frames add up to one second, be it 10 of 0.1 or 60 of 0.0167, and the battle
            // must advance alike for both.
            for (int frame = 0; frame < framesPerSecond; ++frame) battle->update(1.0f / framesPerSecond);
            for (const auto& one : battle->squads())
                for (const auto& soldier : one->soldiers()) {
                    const Vec2 place = soldier->getPosition();
                    // The bytes themselves are kept, so even a difference in the last bit of a
                    // position counts.
                    record.append(reinterpret_cast<const char*>(&place), sizeof(place));
                    record += std::to_string(soldier->hp());
                }
        }
        return record + battle->record().SerializePartialAsString();
    };
    const std::string record = play(30);
    EXPECT_GT(record.size(), 10000u);
    EXPECT_TRUE(play(10) == record);
    EXPECT_TRUE(play(60) == record);
}

}  // namespace
