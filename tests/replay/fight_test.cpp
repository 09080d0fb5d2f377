/*
 * Replays recorded fights and checks that they come to an end, and to the one the record names.
 * Records come from stand_in::fight() with random players or from record() with generals picked by
 * hand. A FightReplay is built from a record, needs startRun() before it moves, and is then driven
 * by update() in frames or by step() until it is over. Log, handed to the constructor, turns the
 * events of a run into text, so that runs can be compared.
 */
#include <algorithm>
#include <limits>

#include "Classes/battle/replay/fight_replay.h"
#include "Classes/config/json_config.h"
#include "server/fights.h"
#include "tests/support/sample_content.h"

namespace {

constexpr int lastGeneral = 30;

// Everything that happens, with the moment and who it was.
class Log : public ReplayEvents {
  public:
    // The constructor of the replay already wants the log, so this is set afterwards. write()
    // follows the pointer, so it must be in place before startRun().
    const FightReplay* fight = nullptr;
    std::string text;

    void swung(QXPVPEntity& general, SoldierSwfState how) override { write("swing", general, how); }
    void hit(QXPVPEntity& by, QXPVPEntity&, int damage) override { write("hit", by, damage); }
    void fell(QXPVPEntity& general) override { write("fell", general, 0); }

  private:
    // One line an event: time, word, owner and place, value, x. std::to_string() gives six
    // decimals, so two runs have equal text only if times and places agree that far.
    void write(const char* what, const QXPVPEntity& who, int value) {
        text += std::to_string(fight->seconds()) + ' ' + what + ' ' + std::to_string(who.getPVPOwner()) +
                '/' + std::to_string(who.getPosID()) + ' ' + std::to_string(value) + ' ' +
                std::to_string(who.getPosition().x) + '\n';
    }
};

General general(int hp, int damage, int model = 1) {
    General result;
    result.set_model(model);
    result.set_hp(hp);
    result.set_dmg(damage);
    return result;
}

// The attacker is player 1, the defender player 2.
PVPReplay record(const std::vector<General>& attackers, const std::vector<General>& defenders, int winner) {
    PVPReplay result;
    result.set_seed(7);
    result.set_winnerid(winner);
    int actor = 0;
    // ++actor runs before the list is chosen, so the first turn is player 1 with the attackers and
    // the second player 2 with the defenders. The winner is named by the same numbers.
    for (CombatStatistics* side : {result.mutable_attkcombat(), result.mutable_defcombat()}) {
        side->set_actorid(++actor);
        side->set_titlebonus(1);
        for (const General& one : actor == 1 ? attackers : defenders) *side->add_generals() = one;
    }
    return result;
}

class Replay : public testing::Test {
  protected:
    static void SetUpTestSuite() { content = new SampleContent; }
    static void TearDownTestSuite() { delete std::exchange(content, nullptr); }

    static void finish(FightReplay& fight) {
        fight.startRun();
        while (!fight.isOver()) fight.step();
    }
    // With nobody left on either side the attacker counts as beaten.
    static bool won(const FightReplay& fight) { return fight.alive(PVP_ATTACKER) > 0; }

    // Somebody with up to ten generals of any strength.
    static stand_in::Player anybody(stand_in::World& world, int role) {
        stand_in::Player player;
        player.set_role(role);
        // random(n) stays below n, so this is 1 to 10. The same shift gives models 1 to
        // lastGeneral and levels 1 to 60; rebirths are 0 to 3.
        const int generals = 1 + world.random(10);
        for (int id = 1; id <= generals; ++id) {
            stand_in::Goods& card = *player.add_goods();
            card.set_id(id);
            card.set_model(1 + world.random(lastGeneral));
            card.set_level(1 + world.random(60));
            card.set_rebirths(world.random(4));
            player.add_line_up(id);
        }
        return player;
    }

  private:
    static SampleContent* content;
};
SampleContent* Replay::content = nullptr;

TEST_F(Replay, GoesTheSameWayAtAnyFrameRate) {
    stand_in::World world("", "server/players.txt", CONTENT "/tables");
    const PVPReplay fought = stand_in::fight(world, anybody(world, 1), anybody(world, 2)).record;
    std::string first;
    for (const int framesASecond : {30, 10, 20, 60}) {
        Log log;
        FightReplay fight(fought, &log);
        log.fight = &fight;
        fight.startRun();
        while (fight.state() != FightReplay::finished) fight.update(1.0f / static_cast<float>(framesASecond));
        if (first.empty()) first = log.text;
        EXPECT_EQ(log.text, first) << framesASecond;
    }
    // Empty logs would be equal too, so more than twenty events are asked for.
    EXPECT_GT(std::count(first.begin(), first.end(), '\n'), 20);
}

// His champion never falls, and two of them meet only when one player stands on both sides.
TEST_F(Replay, IsWonByTheServersWinner) {
    constexpr int fights = 10000;
    stand_in::World world("", "server/players.txt", CONTENT "/tables");
    int surprises = 0;
    float longest = 0;
    for (int i = 0; i < fights; ++i) {
        const stand_in::Fight decided = stand_in::fight(world, anybody(world, 1), anybody(world, 2));
        FightReplay fight(decided.record);
        finish(fight);
        surprises += won(fight) != decided.won;
        longest = std::max(longest, fight.seconds());
    }
    EXPECT_EQ(surprises, 0);
    EXPECT_LT(longest, 100);
}

TEST_F(Replay, EndsWhateverTheRecordSays) {
    constexpr int most = std::numeric_limits<int>::max(), least = std::numeric_limits<int>::min();
    const std::vector<General> hundreds(300, general(5000, 400));
    const std::vector<std::pair<const char*, PVPReplay>> records = {
        {"nothing at all", {}},
        {"nobody on the right", record({general(1000, 100)}, {}, 1)},
        {"hundreds", record(hundreds, hundreds, 2)},
        {"no such generals", record({general(1000, 100, -5)}, {general(1000, 100, most)}, 1)},
        {"nobody can be hurt", record({general(most, 0)}, {general(most, 0)}, 1)},
        {"the strongest there are", record({general(most, most)}, {general(most, most)}, 2)},
        {"below nothing", record({general(least, least)}, {general(least, least)}, 2)},
        {"one player on both sides", record({general(1000, 100)}, {general(1000, 100)}, 0)},
    };
    for (const float strength : {1.0f, std::numeric_limits<float>::quiet_NaN(), 1e38f, -1.0f})
        for (auto [name, hostile] : records) {
            // The loop takes each record by value, so the bonus lands in a copy and the list stays
            // as it is for the next strength. NaN compares false with everything, so it can slip
            // through a plain range check.
            hostile.mutable_attkcombat()->set_titlebonus(strength);
            FightReplay fight(hostile);
            finish(fight);
            EXPECT_LT(fight.seconds(), 200) << name;
            EXPECT_LE(fight.getEntitys().size(), 2u * FightReplay::mostOfASide) << name;
            for (const PVPOWNER side : {PVP_ATTACKER, PVP_DEFENDER}) {
                EXPECT_GE(fight.hpPercent(side), 0) << name;
                EXPECT_LE(fight.hpPercent(side), 100) << name;
            }
        }
}

TEST_F(Replay, GivesTheWinnersStrongestGeneralMoreThanTheRest) {
    // The two with 500 are equal, and the earlier one, at place 1, becomes the champion: his 500
    // turn into 1000, while the first general keeps his 20.
    FightReplay fight(record({general(20, 0), general(500, 0), general(500, 0)}, {general(500, 0)}, 1));
    QXPVPEntity &first = *fight.getSide(PVP_ATTACKER)[0], &champion = *fight.getSide(PVP_ATTACKER)[1],
                &enemy = *fight.getSide(PVP_DEFENDER)[0];
    EXPECT_EQ(first.getHPMax(), 20);
    EXPECT_EQ(first.getSuperKillNum(), 2);
    EXPECT_EQ(champion.getHPMax(), 1000);
    EXPECT_EQ(champion.getSuperKillNum(), 3);
    EXPECT_EQ(enemy.getSuperKillNum(), 1);
    fight.startRun();
    EXPECT_FALSE(champion.ChangeHP(-5000));
    // The blow of 5000 is five times what he has, but he stops at a tenth of his 1000, and
    // ChangeHP() returns false because he did not fall.
    EXPECT_EQ(champion.getHP(), 100);
    EXPECT_EQ(champion.getSuperKillNum(), 4);
    EXPECT_EQ(champion.getSuperAtkPercent(), 16);
    EXPECT_TRUE(first.ChangeHP(-5000));
}

TEST_F(Replay, LeavesAssistantsOutAndSendsTheRearColumnsForwardOneByOne) {
    // With the one put in front the record has eight. Only he gets type 1, and the side then
    // counts seven.
    std::vector<General> seven(7, general(1000, 100));
    seven.insert(seven.begin(), general(1000, 100));
    seven[0].set_type(1);
    FightReplay fight(record(seven, {general(1000, 100)}, 2));
    const auto& side = fight.getSide(PVP_ATTACKER);
    ASSERT_EQ(side.size(), 7u);
    EXPECT_EQ(side[0]->getPosition(), (Vec2{280, 455}));
    // Place 5 shares the row of place 0, 65 behind it, and waits there until somebody falls.
    EXPECT_EQ(side[5]->getPosition(), (Vec2{215, 455}));
    fight.startRun();
    EXPECT_TRUE(side[4]->fighting());
    EXPECT_FALSE(side[5]->fighting());
    // His whole 1000 goes at once, and place 5, but not 6, joins in without a step in between.
    side[0]->ChangeHP(-1000);
    EXPECT_TRUE(side[5]->fighting());
    EXPECT_FALSE(side[6]->fighting());
}

TEST_F(Replay, MakesTheWinnerStrikeHarderWhileHeIsBehind) {
    const std::vector<General> two = {general(1000, 100), general(1000, 100)};
    FightReplay fight(record(two, two, 2));
    fight.startRun();
    // Place 0 is the champion, being the earlier of two equals, so this is the winner's other
    // general. The champion's 1000 are doubled, which gives the side 3000. The first blow leaves
    // 2500 and the damage stays at 100; the second leaves 1000 and it rises by a tenth.
    QXPVPEntity& winner = *fight.getSide(PVP_DEFENDER)[1];
    winner.ChangeHP(-500);
    fight.step();
    EXPECT_EQ(winner.getDMG(), 100);
    fight.getSide(PVP_DEFENDER)[0]->ChangeHP(-1500);
    fight.step();
    fight.step();  // nobody was hurt
    // The second step adds no further tenth, which would make 121.
    EXPECT_EQ(winner.getDMG(), 110);
}

class Switch : public Device {};

TEST_F(Switch, TurnsTheHelpForWinnersOffAsTablesWriteIt) {
    constexpr int row = 19;
    for (const auto& [cell, plain] : {std::pair("true", true), {"1", true}, {"false", false}, {"0", false}}) {
        Json::Value rows(Json::arrayValue);
        // Setting element 19 of an empty array leaves those before it null. The cell is pasted in
        // bare, so "true" becomes a boolean and "1" a number.
        rows[row] = readRows(std::string("{\"v\": ") + cell + "}");
        storeTable("client_config", rows);
        // Comes between storing and building the replay, so that it goes by this turn's cell and
        // not by the last one's.
        JsonConfig::instance()->tableChanged("client_config");
        EXPECT_EQ(FightReplay(record({}, {}, 2)).isPlain(), plain) << cell;
    }
}

}  // namespace
