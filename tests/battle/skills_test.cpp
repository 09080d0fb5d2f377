// Skills: whom they reach, what their scripts do, and the player's cast.

#include "Classes/battle/rules/skill_logic.h"
#include "Classes/config/json_config.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "engine/script/script_engine.h"
#include "tests/support/field.h"

namespace {

// Casts skills in a battle on the shared test field and reads the outcome from squads, soldiers,
// mana and the battle's record. learn() puts Lua text into the first row of the skill table,
// doSkill() starts a cast, and step() or run() gives it the time in which it acts. Scripts report
// back through Lua globals, which outlast a single cast. GreatSkills adds an animation file for
// skills whose script is empty.
class Skills : public Field {
  protected:
    Skills() {
        learn("");
        fight(openEnd);
    }
    // Skill 1 is aimed at an area.
    void learn(const std::string& script, int mana = 30) {
        Json::Value row = readRows(R"({"id":1,"series":"1,1","max_level":5,"area_img":"circle.png"})");
        row["mana_cost"] = mana;
        row["lua_script"] = "function Skill1.KeepTime() return 3 end\n" + script;
        Json::Value rows;
        // Nineteen rows, so that the casts of 17, 18 and 19 further down find theirs; the script
        // stays with the first alone.
        for (int id = 1; id <= 19; ++id) {
            rows.append(row);
            rows[id - 1]["id"] = id;
            if (id > 1) rows[id - 1]["lua_script"] = "";
        }
        storeTable("skill", rows);
        JsonConfig::instance()->tableChanged("skill");
    }
    // What one call of the library does, by the player in the middle of the field.
    void cast(const std::string& call, int level = 1) {
        // A script only adds functions to Skill1, so the global is reset lest those of an earlier
        // call stay in place.
        engine::scripts().set("Skill1", {});
        // The call is pasted behind "skill:", so one case can hold two statements: GetLevel(),
        // then damage(skill, ...), which reaches the function through the local instead of as a
        // method.
        learn("local damage = Skill1.Damage function Skill1.Init(skill) skill:" + call + " end");
        ASSERT_TRUE(battle->doSkill(1, level, OWNER_PLAYER, middle));
        battle->step();
    }
};

TEST_F(Skills, ReachAnEllipse) {
    // The point (100, 40) lies within a box of 112 by 66 and yet outside the ellipse: (100/112)² +
    // (40/66)² is about 0.80 + 0.37, more than 1.
    const auto skill = SkillLogic::create(*battle, 1, 1, middle, OWNER_PLAYER);
    const struct {
        Vec2 from;
        bool inside;
    } cases[] = {{{112, 0}, true}, {{0, 66}, true}, {{100, 40}, false}, {{-113, 0}, false}};
    for (const auto& [from, inside] : cases) EXPECT_EQ(skill->inEllipse(middle + from), inside) << from.x;
}

// On three squads of nine with 1000 hit points each, and one far away.
TEST_F(Skills, ScriptsChooseAndChange) {
    // With a second argument of 1 each squad loses 100, with 3 they share it in whole numbers, 100
    // / 3 = 33 and 99 in all, and with 2 or 5 one squad bears it alone. Thirty percent shared by
    // three is ten percent of 9000, so 900 each. A first argument of 2 spares the enemy, and one
    // of the wrong type changes nothing.
    const struct {
        const char* call;
        int wholeLoss;  // of all three
        int mostLossOfOne;
    } cases[] = {
        {"Damage(1, 1, 100)", 300, 100},
        {"Damage(1, 2, 100)", 100, 100},
        {"Damage(1, 3, 100)", 99, 33},
        {"Damage(1, 5, 100)", 100, 100},
        {"Damage(2, 1, 100)", 0, 0},
        {"DamagePercent(1, 1, 10)", 2700, 900},
        {"DamagePercent(1, 3, 30)", 2700, 900},
        {"Damage('much')", 0, 0},
        {"GetLevel() damage(skill, 1, 1, 100)", 300, 100},
    };
    for (const auto& [call, wholeLoss, mostLoss] : cases) {
        std::vector<engine::Ref<Squad>> squads;
        for (const float x : {-20.0f, 0.0f, 20.0f})
            squads.emplace_back(squad(OWNER_ENEMY, 1, middle + Vec2{x, 0}));
        Squad& far = *squad(OWNER_ENEMY, 1, {40, 40});
        for (const auto& one : squads) one->setBattleFlag(false);
        cast(call);
        int loss = 0, most = 0;
        for (const auto& one : squads) {
            loss += 9000 - one->getHp();
            most = std::max(most, 9000 - one->getHp());
            EXPECT_FALSE(one->getMark()) << "its enemies would pass it over";
            one->changeHP(-100000, nullptr, false);
        }
        EXPECT_EQ(loss, wholeLoss) << call;
        EXPECT_EQ(most, mostLoss) << call;
        EXPECT_EQ(far.getHp(), 9000) << call;
        far.changeHP(-100000, nullptr, false);
        // Longer than the three seconds of KeepTime, so that this cast is over before the next
        // case begins.
        run(4);
    }
}

TEST_F(Skills, HealTheWeakest) {
    Squad &a = *squad(OWNER_PLAYER, 1, middle), &b = *squad(OWNER_PLAYER, 1, middle);
    a.changeHP(-4437, nullptr, false);  // 50.7 % are left: counted as 50
    b.changeHP(-4473, nullptr, false);  // 50.3 %
    const int before = a.getHp(), other = b.getHp();
    cast("Heal(2, 4, 900)");
    // Both count as 50 percent, so the tie goes to the first squad although it has 36 points more,
    // 4563 against 4527.
    EXPECT_GT(a.getHp(), before);
    EXPECT_EQ(b.getHp(), other);
}

TEST_F(Skills, ChangeWhatSoldiersCanDo) {
    Squad& troop = *squad(OWNER_PLAYER, 1, middle, general(100, 1000));
    Soldier &soldier = *troop.soldiers()[0], &leader = *troop.hero();
    cast("IncreaseAttackTemp(2, 1, 100, 50)");
    // The 100 is shared by the nine soldiers and their general, ten each.
    EXPECT_EQ(soldier.getBuffValueAttackTemp(), 10);
    EXPECT_EQ(leader.getBuffValueAttackTemp(), 10);
    cast("ReduceAttackTempPercent(2, 1, 40, 50)");
    EXPECT_EQ(soldier.getBuffValueAttackTempPercent(), 0.6f);
    cast("ReduceMoveSpeedPercent(2, 1, 40, 50)");
    EXPECT_EQ(troop.getBuffValueSpeedTempPercent(), 0.6f);
    EXPECT_EQ(soldier.getBuffValueSpeedTempPercent(), 0.6f);
    cast("Freeze(2, 1, 0, 30)");
    // The 30 means tenths of a second, and one step has already gone by.
    EXPECT_GT(soldier.getBuffTimeFreeze(), 2.9f);
    EXPECT_EQ(leader.getBuffTimeFreeze(), 0) << "generals cannot be frozen";
    cast("ReduceMoraleTempPercent(2, 1, 50)");
    EXPECT_EQ(troop.morale(), 25);
}

TEST_F(Skills, RunTwiceAtTheirOwnLevels) {
    // Both casts use the one Skill1 table, so the level must come from the cast whose timer fires.
    // A timer of 10 fires after one and after two seconds; KeepTime ends both casts before a third
    // round.
    learn(R"(Skill1.TimeCountNum, Skill1.TimeCount1 = 1, 10; levels = ""
        function Skill1.TimeOut1(skill) levels = levels .. skill:GetLevel() end)");
    for (const int level : {2, 5}) battle->doSkill(1, level, OWNER_PLAYER, middle);
    run(4);
    EXPECT_EQ(engine::scripts().find("levels").text(), "2525");
    EXPECT_FALSE(battle->checkRunningSkill(1));
}

TEST_F(Skills, GoOnAfterTheyCastThemselves) {
    const Squad& troop = *squad(OWNER_ENEMY, 1, middle);
    // The inner cast is the same skill at level 1, which returns at once and so ends the
    // recursion. The outer one must then still have its own level and target, or it would miss the
    // squad in the middle.
    learn(R"(function Skill1.Init(skill)
        if skill:GetLevel() == 1 then return end
        Chapter:CastSkillEx(1, 1, 2, 0, 0)
        level = skill:GetLevel()
        skill:Damage(1, 1, 100) end)");
    battle->doSkill(1, 4, OWNER_PLAYER, middle);
    run(1);
    EXPECT_EQ(engine::scripts().find("level").integer(), 4);
    EXPECT_LT(troop.getHp(), 9000);
}

// Each cast twice more would fill the field, and the memory, within a second.
TEST_F(Skills, MayCastOthersUpToALimit) {
    engine::scripts().set("casts", 0);
    learn(
        "function Skill1.Init() casts = casts + 1"
        " for _ = 1, 2 do Chapter:CastSkillEx(1, 1, 2, 0, 0) end end");
    battle->doSkill(1, 1, OWNER_PLAYER, middle);
    run(1);
    // Whole rounds would add up to 1, 3, 7, 15, 31 and 63 casts; the count stops at 50.
    EXPECT_EQ(engine::scripts().find("casts").integer(), 50);
    run(4);
    EXPECT_FALSE(battle->checkRunningSkill(1));
}

// A script may keep one.
TEST_F(Skills, EndWithTheirBattle) {
    learn("function Skill1.Init(skill) kept = skill.instance end");
    battle->doSkill(1, 1, OWNER_PLAYER, middle);
    run(1);
    battle = nullptr;
    // Releases what is held until the end of a frame, so that the old battle is gone before the
    // new one starts.
    engine::releaseFrameObjects();
    fight(openEnd);
    const Squad& troop = *squad(OWNER_ENEMY, 1, middle);
    // The old handle is put into the new battle's table. The call must raise no script error and
    // still hurt nobody, although a squad stands where the old skill was aimed.
    EXPECT_TRUE(engine::scripts().runText("Skill1.instance = kept Skill1:Damage(1, 1, 100)"));
    EXPECT_EQ(troop.getHp(), 9000);
}

TEST_F(Skills, CostManaOnce) {
    learn("", 50);
    const engine::Ref<SkillModel> skill = engine::Ref<SkillModel>::adopt(
        new SkillModel(readRows(R"({"id":1,"mana_cost":50,"series":"1,1","area_img":"x"})")));
    skill->setLevel(2, false);
    const int mana = player.getResHave().mana;
    EXPECT_FALSE(battle->castSkill(*skill, {-200, 0})) << "nobody can stand there";
    EXPECT_TRUE(battle->castSkill(*skill, middle));
    // The cast refused for its place has cost nothing, and as the count below shows, refused casts
    // are not recorded either.
    EXPECT_EQ(player.getResHave().mana, mana - 50);
    EXPECT_FALSE(battle->castSkill(*skill, middle)) << "too dear by now";
    ASSERT_EQ(battle->record().skillreleasearray_size(), 1);
    const SkillData& entry = battle->record().skillreleasearray(0);
    EXPECT_EQ((std::array{entry.id(), entry.level(), entry.mp()}), (std::array{1, 2, 50}));
}

// The three great ones follow their animations, of which only the sections' names and lengths matter here.
class GreatSkills : public Skills {
  protected:
    GreatSkills() {
        // Two bytes, the low one first, which holds for values up to 255. The braces make a string
        // of just these two characters.
        const auto number = [](int value) { return std::string{static_cast<char>(value), '\0'}; };
        const std::string second = {0, 0, '\x80', '\x3f'};  // 1 as the file writes it
        std::string file = "ANM1" + second + second + number(0) + number(0) + number(2);
        for (const std::string name : {"bottom", "top"})
            file += number(static_cast<int>(name.size())) + name + second + number(0);
        storeFile("great.sam", file);
        storeTable("resmanagement", readRows(R"([{"id":0,"path":"none"},{"id":1,"path":"field.tmx"},
            {"id":2,"path":"great.sam"}])"));
        JsonConfig::instance()->tableChanged("resmanagement");
        JsonConfig::instance()->mkResDir();
        // The rows of the base class are changed, not written anew. A later learn() would store
        // rows without the animation.
        Json::Value rows = JsonConfig::instance()->readJsonConfig("skill", false);
        for (Json::Value& row : rows) row["anim_res_id"] = 2;
        storeTable("skill", rows);
        JsonConfig::instance()->tableChanged("skill");
    }
};

TEST_F(GreatSkills, FireFallsOnTheEnemy) {
    Squad &troop = *squad(OWNER_ENEMY, 1, {440, 60}),
          &leader = *squad(OWNER_ENEMY, 0, {430, 60}, general(1, 900));
    // No target is given, and still squads near x = 430 must burn: the skill finds its own places.
    ASSERT_TRUE(battle->doSkill(17, 1, OWNER_PLAYER, {}));
    run(5);
    // From one to three balls may hit the city: 4000 becomes 3000, then 2250, then 1687.5, which
    // is rounded up.
    const int hp = city(eastId).hp();
    EXPECT_TRUE(hp == 3000 || hp == 2250 || hp == 1688) << hp << ": a quarter by each ball";
    EXPECT_EQ(city(westId).hp(), 4000);
    EXPECT_LT(troop.getHp(), 9000);
    EXPECT_EQ(leader.getHp(), 900) << "generals alone do not burn";
    run(30);
    EXPECT_FALSE(battle->checkRunningSkill(17));
}

TEST_F(GreatSkills, TwoSquadsChangeSides) {
    for (const float x : {380.0f, 420.0f, 460.0f}) squad(OWNER_ENEMY, 1, {x, 60})->setBattleFlag(false);
    ASSERT_TRUE(battle->doSkill(18, 1, OWNER_PLAYER, {}));
    run(1);
    const auto fight = [&](OWNER owner) {
        return std::count_if(battle->squads().begin(), battle->squads().end(),
                             [=](const auto& one) { return one->getOwner() == owner && !one->isDying(); });
    };
    EXPECT_EQ(fight(OWNER_ENEMY), 1);
    EXPECT_EQ(fight(OWNER_PLAYER), 2);
}

TEST_F(GreatSkills, TheWarGodDoublesTheAttack) {
    Squad& troop = *squad(OWNER_PLAYER, 1, middle);
    // A wound, to see that the cast heals as well: 8500 must become 9000 again.
    troop.changeHP(-500, nullptr, false);
    ASSERT_TRUE(battle->doSkill(19, 1, OWNER_PLAYER, {}));
    run(3);
    EXPECT_EQ(troop.getHp(), 9000);
    EXPECT_EQ(troop.soldiers()[0]->getBuffValueAttackTempPercent(), 2);
    run(17);
    EXPECT_EQ(troop.soldiers()[0]->getBuffValueAttackTempPercent(), 1);
}

}  // namespace
