/*
 * Checks the arena's ladder: the layer with rivals, rest time, records and rewards, the long list
 * of ranks, and the functions that put records and waiting times into words. Most tests show a
 * layer, hand it server messages through Townsman::hears() or the fixture's tells(), and read its
 * texts or the requests it sends. The ladder takes orders only after five kinds of messages have
 * come, so tests that tap on it send all of them first. Time passes by moving the global clock
 * difference and letting frames run.
 */
#include <gmock/gmock.h>

#include "Classes/UI/ladder/qx_arena_ladder_layer.h"

#include "Classes/UI/dialog/question_dialog.h"
#include "Classes/UI/ladder/qx_arena_layer.h"
#include "Classes/UI/ladder/qx_pvp_ladder_rank_layer.h"
#include "Classes/UI/ladder/record_text.h"
#include "Classes/app/screens.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/server_list.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "tests/town/player.h"

namespace {

using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

// Ranks count from 0 and names from 1: page(2, 5) holds ranks 2 to 6, named "Player3." to
// "Player7.". The full stop ends the name, so that a search for "Player1." does not find
// "Player10.". A count of 0 gives an empty page.
LadderList page(int first, int count) {
    LadderList list;
    for (int rank = first; rank < first + count; ++rank) {
        PVPRank& player = *list.add_ranker();
        player.set_actorid(1000 + rank);
        player.set_rank(rank);
        player.set_name("Player" + std::to_string(rank + 1) + '.');
    }
    return list;
}

// Gives each test a fresh player of level 45 and the registered screens.
class Ladder : public testing::Test {
  protected:
    Ladder() : player(45) { addScreens(); }

    // Sends a reply with a single field set, named by its setter. Value is deduced from the setter
    // and from the argument alike, so both types must agree exactly, or the call does not compile.
    template <class Reply, class Value>
    void tells(MessageId id, void (Reply::*set)(Value), Value value) {
        Reply reply;
        (reply.*set)(value);
        Townsman::hears(id, reply);
    }

    Townsman player;
};

TEST_F(Ladder, StandsBesideASeasonThatIsAskedForUntilItOpens) {
    Townsman::shows(QXArenaLayer::create());
    // First the season rests and the layer has to ask again, then it is open and the asking ends.
    // The same layer goes through both.
    for (const bool rests : {true, false}) {
        PointPVPStartTime season;
        season.set_shutdown(rests);
        // The servers' time is in milliseconds and stands two seconds before a full minute, so the
        // minute turns during the frames below.
        season.set_currenttime((1000 * minute - 2) * 1000LL);
        Townsman::hears(MessageId::PointPVPStartTime, season);
        // Drops what was sent until now, so that the count covers just the frames that follow.
        QXNet::instance()->schedule().clearSend();
        Townsman::frames(100);
        EXPECT_EQ(Townsman::sent(MessageId::AskSeasonTime), rests ? 1u : 0u);
    }
}

TEST_F(Ladder, CountsTheRestDownToItsLastSecond) {
    const auto* ladder = Townsman::shows(QXArenaLadderLayer::create());
    // The rest comes in milliseconds: 90500 are 90.5 seconds, and the half is not shown.
    tells(MessageId::PVPLoseCD, &PVPLoseCD::set_losecd, 90500);
    EXPECT_THAT(textsOn(ladder), HasSubstr("01:30"));
    const auto pass = [](int seconds) {
        global().g_timeDiff += seconds;
        Townsman::frames(31);
    };
    // Half a second of the rest is left, which still shows as 00:00. The display goes once the
    // time is really over, two seconds later.
    pass(90);
    EXPECT_THAT(textsOn(ladder), HasSubstr("00:00"));
    pass(2);
    EXPECT_THAT(textsOn(ladder), Not(HasSubstr("00:00")));
}

TEST_F(Ladder, TakesOrdersOnceTheServersHaveToldEverything) {
    // Where the button of one of the listed rivals stands on the screen.
    constexpr engine::Vec2 third = {608, 470};
    const auto* ladder = Townsman::shows(QXArenaLadderLayer::create());
    const auto tap = [&] {
        player.press(third);
        player.lift();
        Townsman::frames(1);
        return Townsman::told();
    };
    Townsman::hears(MessageId::LadderList, page(2, 5));
    tells(MessageId::PVPLoseCD, &PVPLoseCD::set_losecd, 60000);
    tells(MessageId::CountInfo, &CountInfo::set_count, 0);
    Townsman::hears(MessageId::LadderRankRewards, LadderRankRewards());
    // Four of the five messages are there and the records are missing, so a tap has no effect and
    // no text explains it.
    EXPECT_FALSE(ladder->allDataOK());
    EXPECT_EQ(tap(), "");
    tells(MessageId::PVPRecordList, &PVPRecordList::set_rescode, 1);
    // No fights are left and the rest is still running as well: the missing fights are named
    // first. With three fights the rest becomes the reason.
    EXPECT_EQ(tap(), gameText("PVP_TXT_NOAP"));
    tells(MessageId::CountInfo, &CountInfo::set_count, 3);
    EXPECT_EQ(tap(), gameText("PVP_TXT_CD"));
}

TEST_F(Ladder, SellsWhatThePlayerCanPayWithinTheDaysLimit) {
    constexpr engine::Vec2 special = {908, 462}, anotherFight = {558, 330};
    constexpr int limit = 2, rich = 10000;
    // A request goes out if the ingots suffice and, for further fights, if the day's limit is not
    // reached: 1 of 2 bought allows one more, 2 of 2 none, however rich the player is.
    const struct {
        engine::Vec2 button;
        MessageId request;
        int ingots, boughtToday;
        size_t sent;
    } cases[] = {{special, MessageId::FightLadder, rich, 0, 1},
                 {special, MessageId::FightLadder, 1, 0, 0},
                 {anotherFight, MessageId::BuyLadderCount, rich, limit - 1, 1},
                 {anotherFight, MessageId::BuyLadderCount, 1, limit - 1, 0},
                 {anotherFight, MessageId::BuyLadderCount, rich, limit, 0}};
    for (const auto& one : cases) {
        // A request of the round before, still waiting or unsent, would otherwise be counted here
        // or hold up the new one.
        QXNet::instance()->clearWaitMsg();
        QXNet::instance()->schedule().clearSend();
        Townsman::has(ACTOR_PROP_RMB, one.ingots);
        auto* ladder = Townsman::shows(QXArenaLadderLayer::create());
        Townsman::hears(MessageId::LadderList, page(2, 5));
        tells(MessageId::PVPLoseCD, &PVPLoseCD::set_losecd, 0);
        tells(MessageId::CountInfo, &CountInfo::set_count, 3);
        tells(MessageId::PVPRecordList, &PVPRecordList::set_rescode, 1);
        Townsman::hears(MessageId::LadderRankRewards, LadderRankRewards());
        tells(MessageId::BoughtLadderCount, &AddCount::set_addcount, one.boughtToday);
        player.tap(one.button);
        // Says yes to the question, whose last menu item is the one that agrees. Where the order
        // is refused at once there may be no question, and the loop does nothing.
        for (auto* question : Townsman::partsOf<QuestionDialog>(ladder))
            player.tap(Townsman::partsOf<engine::MenuItem>(question).back()->worldBox().centre());
        EXPECT_EQ(Townsman::sent(one.request), one.sent)
            << describe(one.request) << ", ingots: " << one.ingots << ", bought: " << one.boughtToday;
        Townsman::told();
        // Takes the old ladder off, so that it does not get the next round's messages and taps
        // too.
        engine::director().runningScene()->removeAllChildren();
    }
}

TEST_F(Ladder, KeepsTheFiveLastRecords) {
    const auto* ladder = Townsman::shows(QXArenaLadderLayer::create());
    const auto tell = [](std::vector<std::string> rivals) {
        PVPRecordList list;
        list.set_rescode(1);
        // The player is the attacker in every record, so the rival shown is the defender. The
        // replay id is the first letter of the name: each rival has a different one, and a
        // repeated record brings the same id again.
        for (const std::string& rival : rivals) list.add_record()->set_defname(rival);
        for (PVPRecord& record : *list.mutable_record()) {
            record.set_attactorid(savedLogin().nroleid());
            record.set_replayid(record.defname().front());
        }
        Townsman::hears(MessageId::PVPRecordList, list);
    };
    tell({"Ant", "Bee", "Cat", "Dog"});
    tell({"Elk"});
    // Elk is known already and only Fox is added. That makes six different records, and Ant, the
    // oldest, has to go.
    tell({"Elk", "Fox"});  // after a lost answer known ones come again
    const std::string texts = textsOn(ladder);
    for (const char* shown : {"Bee", "Cat", "Dog", "Elk", "Fox"}) EXPECT_THAT(texts, HasSubstr(shown));
    EXPECT_THAT(texts, Not(HasSubstr("Ant")));

    tell({"Gnu", "Hen", "Ibis", "Jay", "Kid", "Lynx", "Mole"});
    EXPECT_THAT(textsOn(ladder), AllOf(HasSubstr("Gnu"), HasSubstr("Kid"), Not(HasSubstr("Lynx"))))
        << "of a longer list the first five";
}

TEST_F(Ladder, ListsEveryPlaceOnceWhateverPageComes) {
    const auto* list = Townsman::shows(QXPVPLadderRankLayer::create());
    // Pages add to the list by rank. The second one comes twice and must not double its players;
    // one with 3 places instead of 20 is the last; an empty one neither clears the list nor
    // reopens it.
    const struct {
        LadderList page;
        size_t players;
        bool more;
    } pages[] = {{page(0, 20), 20, true},
                 {page(20, 20), 40, true},
                 {page(20, 20), 40, true},
                 {page(40, 3), 43, false},
                 {page(0, 0), 43, false}};
    for (const auto& one : pages) {
        Townsman::hears(MessageId::LadderRanks, one.page);
        EXPECT_EQ(list->players().size(), one.players);
        EXPECT_EQ(list->hasMore(), one.more);
        for (size_t i = 0; i < list->players().size(); ++i)
            EXPECT_EQ(list->players()[i].rank(), static_cast<int>(i));
    }
}

TEST_F(Ladder, TellsOfAFightFromThePlayersSide) {
    // The result is stored from the attacker's side, so it turns round when the player was the
    // defender: a won attack on him reads as his defeat. If neither id is his, the rival has no
    // name and the outcome stays the attacker's.
    constexpr int me = 5, other = 6, attackerWon = 0, attackerLost = 1;
    PVPRecord record;
    record.set_attname("Ann");
    record.set_defname("Bob");
    const struct {
        int attacker, defender, result;
        const char *rival, *outcome;
    } cases[] = {{me, other, attackerWon, "Bob", "PVP_TXT_WIN1"},
                 {me, other, attackerLost, "Bob", "PVP_TXT_LOSE1"},
                 {other, me, attackerWon, "Ann", "PVP_TXT_LOSE1"},
                 {other, me, attackerLost, "Ann", "PVP_TXT_WIN1"},
                 {other, other, attackerWon, "someone", "PVP_TXT_WIN1"}};
    for (const auto& one : cases) {
        record.set_attactorid(one.attacker);
        record.set_defactorid(one.defender);
        record.set_pvpresult(one.result);
        EXPECT_THAT(recordText(record, me), AllOf(HasSubstr(one.rival), HasSubstr(gameText(one.outcome))));
    }
}

TEST_F(Ladder, TellsTheTimeToTheRewardByDayAndThenByTheClock) {
    constexpr int hour = 3600;
    // From a day on words are enough: 80 hours and 30 hours get different ones. Below 24 hours a
    // clock counts, beginning at 23:59:59.
    EXPECT_EQ(timeToReward(80 * hour), gameText("PVP_LADDER_PRIZECD") + gameText("TXT_NTIAN"));
    EXPECT_EQ(timeToReward(30 * hour), gameText("PVP_LADDER_PRIZECD") + gameText("TXT_MINGTIAN"));
    EXPECT_EQ(timeToReward(24 * hour - 1), gameText("PVP_LADDER_PRIZECD") + "23:59:59");
}

TEST_F(Ladder, NamesOfTheRewardWhatThereIs) {
    const auto* ladder = Townsman::shows(QXArenaLadderLayer::create());
    // A reward of zero is left out together with its comma. The line breaks around the expected
    // text make sure that nothing else stands in that line, and the non-breaking space keeps the
    // amount beside its name.
    const struct {
        int points, coins;
        const char* text;
    } cases[] = {{5, 77, "\nGeneral points\u00a0x5, Coins\u00a0x77\n"},
                 {0, 77, "\nCoins\u00a0x77\n"},
                 {5, 0, "\nGeneral points\u00a0x5\n"}};
    for (const auto& [points, coins, text] : cases) {
        LadderRankRewards reward;
        reward.set_cardpoint(points);
        reward.set_cash(coins);
        Townsman::hears(MessageId::LadderRankRewards, reward);
        EXPECT_THAT(textsOn(ladder), HasSubstr(text));
    }
}

TEST(Arena, TellsHowLongTheSeasonStaysClosed) {
    // The season rests for 1800 seconds from its start: 600 seconds later 1200 are left, 20
    // minutes. Another rest fills the last 1800 seconds of the week of 604800, beginning at
    // 603000. At 603600 there are 1200 seconds to the week's end and 1800 of the next rest,
    // together 50 minutes. The answer is at least 1, as with 10 seconds left or in the open
    // season.
    constexpr int start = 1000000, lastRest = 603000;
    const struct {
        int now, minutes;
    } cases[] = {{start, 30},       {start + 600, 20},  {start - 3600, 30},    {start - 1800, 1},
                 {start + 1790, 1}, {start + 90000, 1}, {start + lastRest, 1}, {start + lastRest + 600, 50}};
    for (const auto& one : cases)
        EXPECT_EQ(QXArenaLayer::minutesToWait(start, one.now), one.minutes) << one.now;
    EXPECT_EQ(QXArenaLayer::minutesToWait(0, 0), 30);
}

}  // namespace
