// What comes by itself with the time, also while its player is away and the servers are off.

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <memory>

#include "Classes/proto/ActivityPart.pb.h"
#include "Classes/proto/Friend.pb.h"
#include "Classes/proto/Gang.pb.h"
#include "Classes/proto/PseudoInstantPVP.pb.h"
#include "Classes/proto/Pvp.pb.h"
#include "Classes/proto/mail.pb.h"
#include "engine/io/temporary_directory.h"
#include "server/calendar.h"
#include "server/season.h"
#include "tests/server/client.h"

namespace {

// The last two are the activity number of the sign-in calendar and, with kMonday, a fixed point in
// time. kMonday is 30 December 2024, 00:00 UTC, and 20087 whole days of 86400 seconds since 1970.
constexpr int kCaptain = 102, kRefused = 19, kCoins = 7, kDay = 86400, kCalendar = 51;
constexpr int kMonday = 1735516800;

// A captain who comes back, to the same servers or to new ones that remember.
struct CalendarTest : AnswersTest {
    explicit CalendarTest(const std::string& memory = {}, const char* start = usualStart)
        : AnswersTest("local-captain", kCaptain, memory, start) {}
    using AnswersTest::ask;
    using AnswersTest::control;

    // Moves the servers' clock without waiting. The seconds are an int, so the longest step used
    // here, 30 days or 2592000 seconds, fits easily.
    void later(int seconds) { control("later " + std::to_string(seconds)); }
    void leave() {
        RoleLogout logout;
        logout.set_roleid(kCaptain);
        gate.ask(MessageId::RoleLogout, logout);
    }
    void comeBack() { enter(gate, "local-captain", kCaptain); }
    // Asks for the mailbox anew at each call, so it also shows what has come or changed since the
    // last one. The letters are copied, because the answer that holds them ends with this method.
    std::vector<Mail> letters(const std::string& title) {
        const auto mailbox = ask<GetMailRes>(MessageId::GetMail);
        std::vector<Mail> found;
        for (const Mail& mail : mailbox.mail())
            if (mail.title() == title) found.push_back(mail);
        return found;
    }

    ActorActivityDataAck progressIn(int activity) {
        ActorActivityDataReq request;
        request.set_nactivityid(activity);
        return ask<ActorActivityDataAck>(MessageId::ActorActivityDataReq, request);
    }
    // Doesn't wait for an answer. Its effect is read afterwards with progressIn, over the same
    // connection.
    void signIn() {
        constexpr int atEntry = 24;
        ActorActivityReq entry;
        entry.set_nactivityid(atEntry);
        entry.set_nreqtype(-1);
        gate.ask(MessageId::ActorActivityReq, entry);
    }
    int act(int activity, int step) {
        ActorActivityReq request;
        request.set_nactivityid(activity);
        request.set_nreqtype(step);
        return ask<ActorActivityAck>(MessageId::ActorActivityReq, request).rescode();
    }

    // Attacks the first on the offered list. Id and rank are taken from the same answer, so they
    // belong together; the list must not be empty.
    ReplayRes challenge() {
        const auto list = ask<LadderList>(MessageId::AskLadder);
        PVP attack;
        attack.set_actorid(list.ranker(0).actorid());
        attack.set_rank(list.ranker(0).rank());
        attack.set_isinfull(false);
        return ask<ReplayRes>(MessageId::FightLadder, attack);
    }
    // Needs at least one recorded fight: it takes the replay's id from the first record and asks
    // for that replay, as a player would who opens his list.
    ReplayRes watchAgain() {
        ReplayReq request;
        request.set_id(ask<PVPRecordList>(MessageId::AskPVPRecords).record(0).replayid());
        return ask<ReplayRes>(MessageId::ReplayReq, request);
    }
    int buyFights(int count) {
        AddCount purchase;
        purchase.set_addcount(count);
        return ask<AddCountRes>(MessageId::BuyLadderCount, purchase).rescode();
    }
    int fightsLeft() { return ask<CountInfo>(MessageId::AskLadderCount).count(); }
    int fightsBought() { return ask<AddCount>(MessageId::AskBoughtLadderCount).addcount(); }
};

// From the servers' start to their end.
struct Visit : CalendarTest {
    explicit Visit(const std::string& memory, const char* start = usualStart) : CalendarTest(memory, start) {}
    // googletest leaves TestBody pure virtual, so without this a Visit couldn't be created as a
    // plain object. googletest doesn't run such an object: SetUp and TearDown aren't called, and
    // all has to happen in constructor and destructor.
    void TestBody() override {}
};

// A file that doesn't exist gives an empty string, not an error. The tests use this to ask for a
// file that may not have been written yet.
std::string contentOf(const std::string& path) {
    std::ifstream file(path);
    return {std::istreambuf_iterator<char>(file), {}};
}

}  // namespace

TEST(Memory, HoldsWhatHasHappenedBeforeTheServersEnd) {
    const engine::TemporaryDirectory folder;
    const std::string memory = folder.path() + "servers.txt";
    std::string fight;
    {
        // The block ends these servers before the next ones read the same file.
        Visit evening(memory);
        fight = evening.challenge().replay().DebugString();
        // Saving happens beside the game, so the test looks every 50 ms, up to 100 times: about
        // five seconds at most. The servers are still running here, so what is found can't come
        // from their shutdown.
        for (int tries = 0; tries < 100 && contentOf(memory).find("replays") == std::string::npos; ++tries)
            std::this_thread::sleep_for(std::chrono::milliseconds(50));
        EXPECT_NE(contentOf(memory).find("replays"), std::string::npos) << "soon, not at the end";
    }
    // Compares the whole replay as text, so every field of the fight has to survive the restart.
    EXPECT_EQ(Visit(memory).watchAgain().replay().DebugString(), fight);
}

TEST(Memory, ThatCannotBeReadIsPutAsideAndTheWorldBeginsAnew) {
    const engine::TemporaryDirectory folder;
    const std::string memory = folder.path() + "servers.txt";
    // Starts and ends servers once to get a complete file. The braces matter: with parentheses,
    // this would be read as the declaration of a variable called memory.
    Visit{memory};
    const std::string whole = contentOf(memory);
    // Each text breaks off at another place, the last one only a single character before the end.
    // The number in the name goes up because the files put aside earlier are still there.
    const std::pair<std::string, std::string> cases[] = {
        {memory + ".unreadable-1", ""},
        {memory + ".unreadable-2", whole.substr(0, whole.find("role:"))},
        {memory + ".unreadable-3", whole.substr(0, whole.find("newcomer {"))},
        {memory + ".unreadable-4", whole.substr(0, whole.find("duel_season:"))},
        {memory + ".unreadable-5", whole.substr(0, whole.size() - 1)}};
    for (const auto& [aside, damaged] : cases) {
        // The temporary stream closes at the end of this statement, so the damaged text is on the
        // disk before the servers start.
        std::ofstream(memory) << damaged;
        testing::internal::CaptureStderr();
        Visit{memory};
        EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::HasSubstr(aside));
        // Servers that began anew must also have written a complete file again by their end.
        EXPECT_NE(contentOf(memory).find("newcomer {"), std::string::npos) << aside;
    }
    // Checked only after all the rounds, so a later file that took the place of an earlier one
    // would be noticed.
    for (const auto& [aside, damaged] : cases)
        EXPECT_TRUE(std::filesystem::exists(aside) && contentOf(aside) == damaged) << aside;
}

TEST(Memory, OfEarlierServersIsPlayedOn) {
    const engine::TemporaryDirectory folder;
    const std::string memory = folder.path() + "servers.txt";
    {
        Visit evening(memory);
        EXPECT_EQ(evening.buyFights(2), 1);
        evening.challenge();
    }
    // Kept apart from the file, since each Visit below writes the file again and every round has
    // to start from the same text.
    const std::string saved = contentOf(memory);
    for (const char* unknown : {"\nahead: ", "\nreplays {", "\nday: "}) {
        // Drops the field and all that follows it, as if those servers hadn't known it. The + 1
        // keeps the line break, so the last remaining line is whole. If a field weren't found,
        // npos + 1 would be 0 and nothing would be left of the text.
        std::ofstream(memory) << saved.substr(0, saved.find(unknown) + 1);
        // 10 fights a day and 2 bought make 12, and one has been fought: 11.
        EXPECT_EQ(Visit(memory).fightsLeft(), 11) << unknown;
        EXPECT_FALSE(std::filesystem::exists(memory + ".unreadable-1")) << unknown;
    }
}

TEST(Memory, StaysAsItWasOnAFullDiskWhichIsSaidOnce) {
    const engine::TemporaryDirectory folder;
    const std::string memory = folder.path() + "servers.txt";
    stand_in::World world(memory, "server/players.txt", TABLES);
    // The second round has no successful save before it, so its failure is the same one going on
    // and must stay silent. A save that works in between makes the next failure news again.
    for (const bool isNews : {true, false, true}) {
        if (isNews) world.save(memory);  // there was room in between
        const std::string before = contentOf(memory);
        world.newId();
        // On Linux, every write to /dev/full fails as if the disk had no room. The link stands
        // where the new file is written, so the save fails there while the old file is untouched.
        // It is made after the good save, which needs that name itself.
        std::filesystem::create_symlink("/dev/full", memory + ".new");
        testing::internal::CaptureStderr();
        world.save(memory);
        const std::string said = testing::internal::GetCapturedStderr();
        EXPECT_EQ(said.find("cannot be saved") != std::string::npos, isNews) << said;
        EXPECT_TRUE(contentOf(memory) == before);
        // Removes the link, not the device. Otherwise the next round couldn't save, and creating
        // the link again would throw.
        std::filesystem::remove(memory + ".new");
    }
}

TEST(Memory, BringsWhatWasPromisedForTheDaysBetween) {
    const engine::TemporaryDirectory folder;
    const std::string memory = folder.path() + "servers.txt";
    int coins = 0;
    {
        Visit evening(memory);
        EXPECT_EQ(evening.buyFights(2), 1);
        EXPECT_EQ(evening.fightsLeft(), 12);
        // What his place brings for one day, the measure for the letters below.
        coins = evening.ask<LadderRankRewards>(MessageId::AskLadderRewards).cash();
    }
    int signedIn = 0;
    {
        Visit later(memory);
        later.leave();
        // The days pass while he is logged out, so nothing he does can bring them about.
        later.later(3 * kDay);
        later.comeBack();
        // Back to the usual 10: the bought fights neither carry over nor count as bought today.
        EXPECT_EQ(later.fightsLeft(), 10);
        EXPECT_EQ(later.fightsBought(), 0);
        const auto letters = later.letters("Your place on the ladder");
        // Three days make one letter with three times the coins, not three letters. A fourth day
        // raises the same letter to four times the coins and leaves its id as it was.
        ASSERT_EQ(letters.size(), 1u);
        EXPECT_EQ(letters[0].cash(), 3 * coins);
        later.later(kDay);
        const auto grown = later.letters("Your place on the ladder");
        ASSERT_EQ(grown.size(), 1u);
        EXPECT_EQ(grown[0].cash(), 4 * coins);
        EXPECT_EQ(grown[0].id(), letters[0].id()) << "an open mailbox would show both";
        signedIn = later.progressIn(kCalendar).nactivitydata();
    }
    Visit sameDay(memory);
    sameDay.signIn();
    // Signing in again after a restart must not count the same day twice.
    EXPECT_EQ(sameDay.progressIn(kCalendar).nactivitydata(), signedIn);
}

TEST(Clock, KnowsSummerTimeAndWhenItWasSetBack) {
    // POSIX writes the offset with its sign turned round: CET-1 is one hour ahead of UTC. Summer
    // time lasts from the last Sunday in March to the last Sunday in October.
    setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
    tzset();
    const stand_in::Clock clock;
    constexpr int lastSummerNight = 1729895400, winter = 1730030400;  // 26 October 2024, 00:30; 27, 13:00
    // Only 37.5 hours lie between the two, yet they are on neighbouring days. With winter's offset
    // for both, the first would fall at 23:30 on the 25th and the difference would be 2.
    EXPECT_EQ(clock.dayOf(winter) - clock.dayOf(lastSummerNight), 1);
    unsetenv("TZ");
    tzset();
    const int now = clock.seconds();
    // Takes the end and the full length. An end in 50 seconds with a length of 60 began 10 seconds
    // ago, so 50 are left, or 49 if a second passes meanwhile. An end in 500 seconds would have
    // begun in 440, so it counts as nothing.
    EXPECT_GE(clock.left(now + 50, 60), 49);
    EXPECT_EQ(clock.left(now + 500, 60), 0) << "it would have to have begun in the future";
    EXPECT_EQ(clock.left(now - 5, 60), 0);
}

TEST(Memory, LetsEachDayAndSeasonOfAYearBeginOnceWhateverTheClockSays) {
    // Counted from the first day, the visits reach day 240, jump to 250, fall back to 242, go on
    // to 362, fall back to 322 and jump to 364. The changes of time zone can shift the date by one
    // more day.
    constexpr struct {
        const char* zone;
        int jump, visits;  // days by which the clock is set, and how often he comes, every other day
    } parts[] = {{"CST-8", 0, 60},   {"EST5", 0, 60},   {"EST5", 10, 1},
                 {"CST-8", -10, 60}, {"CST-8", -40, 1}, {"CST-8", 40, 5}};
    const engine::TemporaryDirectory folder;
    const std::string memory = folder.path() + "servers.txt";
    // The test's own clock goes along with that of the servers and gives the expected values.
    // Whatever moves one has to move the other: pass here, later there.
    stand_in::Clock clock;
    // The wide type comes first in the product, because 40 days are 3456000000 milliseconds, more
    // than an int of 32 bits holds.
    const auto pass = [&](int days) { clock.skip(std::int64_t{days} * kDay * 1000); };
    int first = 0, newest = 0, daysHere = 0, points = 0;
    for (const auto& part : parts) {
        SCOPED_TRACE(part.zone + std::to_string(part.jump));
        setenv("TZ", part.zone, 1);
        tzset();
        pass(part.jump);
        // Hands the jump to the next servers by replacing the saved lead of their clock, which has
        // to be the last entry since everything after it is cut off too. The first part has no
        // file yet, and no jump either.
        if (std::string text = contentOf(memory); !text.empty()) {
            text.erase(text.rfind("ahead: "));
            std::ofstream(memory) << text << "ahead: " << clock.ahead() << '\n';
        }
        Visit player(memory, nullptr);
        for (int visit = 0; visit < part.visits; ++visit) {
            if (visit > 0) player.comeBack();
            // Day 0 was a Thursday, so day 4 was the first Monday: days 4 to 10 give week 0, day
            // 11 gives week 1.
            const auto weekOf = [](int day) { return (day - 4) / 7; };
            const int today = clock.today();
            // Only a week later than any seen so far takes the points away. A clock that was set
            // back and lives through old weeks again must leave them.
            if (weekOf(today) > weekOf(newest)) points = 0;
            EXPECT_EQ(player.ask<SelfPVPInfo>(MessageId::AskSelfPVPInfo).points(), points) << visit;
            // Another number at each visit, so that points left over from an earlier one would be
            // noticed.
            player.control("season " + std::to_string(points = 500 + visit));
            if (first == 0) {
                first = today;
                daysHere = player.progressIn(kCalendar).nactivitydata();
            }
            // Days that come again after a step back don't count. The first visit adds one
            // although its day is already in the number just read; this stands for the last visit,
            // after the loop, which is on a new day.
            daysHere += today > newest;
            newest = std::max(newest, today);
            player.signIn();
            player.leave();
            player.later(2 * kDay);
            pass(2);
        }
    }
    unsetenv("TZ");
    tzset();
    Visit player(memory, nullptr);
    const auto letters = player.letters("Your place on the ladder");
    ASSERT_EQ(letters.size(), 1u);
    const int coins = player.ask<LadderRankRewards>(MessageId::AskLadderRewards).cash();
    // Every day between first and last is paid once, also those without a visit and those the
    // clock has jumped over, and none twice where it went back.
    EXPECT_EQ(letters[0].cash(), (clock.today() - first) * coins);
    // The calendar has 28 days and no day 0: after 28 comes 1, hence the shift by one before and
    // after the remainder.
    EXPECT_EQ(player.progressIn(kCalendar).nactivitydata(), (daysHere - 1) % 28 + 1);
}

TEST(Clock, ThatWasOnceAYearAheadStopsNoDaysForLong) {
    constexpr int year = 365, wait = 65;
    // Both rows add up to 0, so the clock is right again in the end. The second goes back in two
    // steps, first by 40 days only.
    for (const std::vector<int>& jumps : {std::vector{year, -year}, {year, -40, 40 - year}}) {
        stand_in::World world("", "server/players.txt", TABLES);
        stand_in::Town town{world, {}, {}, {}, {}, {}, {}};
        for (const int days : jumps) {
            world.clock.skip(std::int64_t{days} * kDay * 1000);
            keepCalendar(town);
        }
        // The state may lag behind for a while, but after 65 days, more than two duel seasons of
        // 30 days, it must agree with the clock. The calendar is kept daily, as a single leap
        // would not show the way there.
        for (int day = 0; day < wait; ++day) {
            world.clock.skip(std::int64_t{kDay} * 1000);
            keepCalendar(town);
        }
        EXPECT_EQ(world.state().day(), world.clock.today());
        EXPECT_EQ(world.state().season(), seasonNow(world).week);
        EXPECT_EQ(world.state().duel_season(), world.clock.seconds() / (30 * kDay));
    }
}

TEST(Memory, OfServersThatKnewTheSeasonByItsNumberKeepsItsPoints) {
    constexpr int points = 500;
    stand_in::World world("", "server/players.txt", TABLES);
    stand_in::Town town{world, {}, {}, {}, {}, {}, {}};
    stand_in::Player& player = *world.player(101);
    player.set_season_points(points);
    const int number = seasonNow(world).number;
    for (const bool isOver : {false, true}) {
        // The state otherwise holds the season's week, as the test above compares it. Here it gets
        // the number: the current one must be recognised and keep the points, another one means a
        // season that is over.
        world.state().set_season(isOver ? number + 1 : number);
        keepCalendar(town);
        EXPECT_EQ(player.season_points(), isOver ? 0 : points);
    }
}

TEST(Clock, ThatIsAYearSlowForAMinuteEndsNoSeasonAlsoAtMidnight) {
    constexpr std::int64_t wednesday = 1735775970, year = 365 * kDay;  // half a minute before midnight
    constexpr int points = 500;
    stand_in::World world("", "server/players.txt", TABLES);
    stand_in::Town town{world, {}, {}, {}, {}, {}, {}};
    world.clock.set(wednesday * 1000);
    keepCalendar(town);
    stand_in::Player& player = *world.player(101);
    player.set_season_points(points);
    // A year back, a minute on across midnight, and a year forward again: the clock ends at
    // 00:00:30 UTC on Thursday, in the same week. The calendar is kept after each step, so the
    // wrong date is really seen.
    for (const std::int64_t seconds : {-year, std::int64_t{60}, year}) {
        world.clock.skip(seconds * 1000);
        keepCalendar(town);
    }
    EXPECT_EQ(player.season_points(), points);
}

TEST_F(CalendarTest, WhoeverLogsInAfterMidnightFindsTheNewDay) {
    constexpr int boughtToday = 22, freeCoins = 2;
    RmbBuyEnergyReq shake;
    shake.set_ltype(freeCoins);
    shake.set_lbuycount(1);
    ASSERT_EQ(ask<RmbBuyEnergyAck>(MessageId::RmbBuyEnergyReq, shake).rescode(), 1);
    EXPECT_EQ(pushed(boughtToday), 1);
    leave();
    later(kDay);
    // Logs in step by step instead of using comeBack, because the first description of the captain
    // is what matters: it must not still carry yesterday's purchase. A value that is left out is
    // fine too.
    gate.ask(MessageId::Rapid, rapidOf(logIn("local-captain")));
    SelectRole select;
    select.set_roleid(kCaptain);
    gate.ask(MessageId::SelectRole, select);
    const auto entry = gate.await<ActorCreateInfo>(MessageId::ActorCreateInfo);
    for (const auto& value : entry.proparr())
        EXPECT_TRUE(value.npropid() != boughtToday || value.npropvalue() == 0);
}

TEST_F(CalendarTest, OnlyWhoeverIsThereEarnsTheGiftsForPlaying) {
    constexpr int forPlaying = 110, hour = 3600;
    // Gives the gain, not the total, so it doesn't matter what he had played before.
    const auto playedAfter = [&](int seconds) {
        const int before = progressIn(forPlaying).nactivitydata();
        later(seconds);
        return progressIn(forPlaying).nactivitydata() - before;
    };
    EXPECT_EQ(playedAfter(30), 30);
    EXPECT_LE(playedAfter(hour), 120) << "the device was asleep";
}

TEST_F(CalendarTest, TheSignInCalendarBeginsAnewAfterItsLastGift) {
    // The days are let pass while he is logged in, until the last gift is reached, wherever he
    // started.
    constexpr int days = 28;
    while (progressIn(kCalendar).nactivitydata() < days) later(kDay);
    later(kDay);
    EXPECT_EQ(progressIn(kCalendar).nactivitydata(), 1);
    // Only bit 1 is set, so nothing of the finished round is left in the flags.
    EXPECT_EQ(progressIn(kCalendar).nprizeflag(), 0b10);
}

TEST_F(CalendarTest, TheMerchantSellsOnceOfEachOfHisGoods) {
    constexpr int success = 1, period = 7200;
    // Always buys at place 0. Success after a refusal therefore means that other goods now lie
    // there.
    const auto buys = [&] {
        SecretStoreBuyReq first;
        first.set_id(0);
        return ask<SecretStoreBuyAck>(MessageId::SecretStoreBuyReq, first).rescode();
    };
    SecretStoreReq look;
    ask<SecretStoreAck>(MessageId::ListSecretStore, look);
    EXPECT_EQ(buys(), success);
    EXPECT_EQ(buys(), kRefused);
    ask<SecretStoreAck>(MessageId::RefreshSecretStore, look);
    EXPECT_EQ(buys(), success) << "others, for ingots";
    later(period);
    ask<SecretStoreAck>(MessageId::ListSecretStore, look);
    EXPECT_EQ(buys(), success) << "others, as time has passed";
}

TEST_F(CalendarTest, EachGiftOfTheFirstWeekWaitsForOneDay) {
    constexpr int firstWeek = 13, registered = 1735689600, claimable = 16;
    constexpr struct {
        int day, open;  // from 0; -1: none
    } cases[] = {{2, 2}, {6, 6}, {7, -1}, {400, -1}};
    for (const auto& each : cases) {
        control("time " + std::to_string(registered + each.day * kDay));
        // The upper bits, from 16 on, tell which gifts can be claimed: for day 2 the shifted value
        // is 1 << 2, or 4. It is read before the loop, in which one claim succeeds.
        const int open = progressIn(firstWeek).nprizeflag() >> claimable;
        EXPECT_EQ(open, each.open < 0 ? 0 : 1 << each.open) << each.day;
        // Tries every step, also one past the week, and exactly the open one may succeed. On days
        // 7 and 400 all have to fail.
        for (int day = 0; day < 8; ++day)
            EXPECT_EQ(act(firstWeek, day) == 1, day == each.open) << each.day << ' ' << day;
    }
}

TEST_F(CalendarTest, ASeasonsResultStaysWhileTheOthersGainInTheNext) {
    const auto best = [&](MessageId which) {
        GetRank request;
        request.set_head(0);
        request.set_end(0);
        const auto ranks = ask<GetRankRes>(which, request);
        // An empty ranking counts as 0, so the comparisons below fail properly instead of reading
        // an entry that isn't there.
        return ranks.rankinfos().empty() ? 0 : ranks.rankinfos(0).points();
    };
    // Sunday, 01:00 UTC, the last day of a weekly season. One day later the next one has begun.
    control("time " + std::to_string(kMonday + 6 * kDay + 3600));
    const int result = best(MessageId::GetSeasonRank);
    EXPECT_GT(result, 1000);
    later(kDay);
    EXPECT_EQ(best(MessageId::GetLastSeasonRank), result);
    int before = best(MessageId::GetSeasonRank);
    EXPECT_LT(before, result / 10) << "everybody begins anew";
    // Five more days lead from Monday to Saturday, so no further season begins and the last result
    // has to stay the same.
    for (int day = 1; day < 6; ++day) {
        later(kDay);
        EXPECT_GT(best(MessageId::GetSeasonRank), before);
        before = best(MessageId::GetSeasonRank);
    }
    EXPECT_EQ(best(MessageId::GetLastSeasonRank), result);
}

TEST_F(CalendarTest, AGuildThatNobodyLeadsTakesInWhoeverAsksAfterAWhile) {
    constexpr int jadeBridge = 2, notYet = 802, applied = 810;
    JoinGangByID request;
    request.set_gangid(jadeBridge);
    EXPECT_EQ(ask<JoinGangRes>(MessageId::JoinGangByID, request).rescode(), applied);
    // One minute is too short, eleven in all are enough. The question itself shows whether he has
    // been taken in.
    later(60);
    EXPECT_EQ(ask<MyGangRes>(MessageId::AskMyGang).rescode(), notYet);
    later(600);
    const auto mine = ask<MyGangRes>(MessageId::AskMyGang);
    EXPECT_EQ(mine.info().gangid(), jadeBridge);
    EXPECT_EQ(mine.info().weekcontrib(), 300);
    EXPECT_EQ(letters("Jade Bridge").size(), 1u);
    later(7 * kDay);
    EXPECT_LT(ask<MyGangRes>(MessageId::AskMyGang).info().weekcontrib(), 100) << "a new week";
}

// As the patron, whose guild is led by nobody's account.
struct GuildLife : CalendarTest {
    // Starts on Monday at 01:00 UTC, so the minutes played below stay within one day and one week.
    GuildLife() : CalendarTest({}, "time 1735520400") { enter(gate, "local-patron", 108); }
    // Each game says that it is there.
    void playOn(int minutes, Client* other = nullptr) {
        for (; minutes > 0; --minutes) {
            later(60);
            for (Client* game : {other, &gate}) {
                if (!game) continue;
                game->ask(MessageId::AskDrillData);
                game->await(MessageId::DrillData);
            }
        }
    }
};

TEST_F(GuildLife, HoldsABanquetOnceAMemberHasBeenThereForAWhile) {
    BangquetInfo meal;
    meal.set_cardpoint(10);
    meal.set_power(0);
    meal.set_cash(0);
    EXPECT_EQ(ask<BangquetEatRes>(MessageId::BangquetInfo, meal).rescode(), kRefused);
    playOn(9);
    // The tenth minute passes without a game's request, so that the KeepAlive is what brings the
    // reminder.
    later(60);
    gate.ask(MessageId::KeepAlive);
    gate.await(MessageId::BangquetReminder);
    EXPECT_EQ(ask<BangquetEatRes>(MessageId::BangquetInfo, meal).rescode(), 1);

    // Morning Watch is led by the veteran.
    Client leader = connect(&Ports::gate);
    enter(leader, "local-veteran", 101);
    comeBack();
    JoinGangByID join;
    join.set_gangid(1);
    ASSERT_EQ(ask<JoinGangRes>(MessageId::JoinGangByID, join).rescode(), 1);
    // Eleven minutes are more than the ten that were enough before, so the refusal comes from the
    // leader's presence and not from too short a stay.
    playOn(11, &leader);
    EXPECT_EQ(ask<BangquetEatRes>(MessageId::BangquetInfo, meal).rescode(), kRefused)
        << "he can do it himself";
    // Now only the captain's game makes itself heard. The leader's silence for three minutes is
    // enough, though he never logged out.
    playOn(3);
    EXPECT_EQ(ask<BangquetEatRes>(MessageId::BangquetInfo, meal).rescode(), 1) << "his game was closed";
}

TEST_F(GuildLife, IsRaidedEveryDayAndAvengesEachRaidOnce) {
    GangRevengeLogReq question;
    question.set_gangid(2);
    const auto raids = [&] { return ask<GangRevengeLogAck>(MessageId::GangRevengeLogReq, question); };
    EXPECT_EQ(raids().arrlog_size(), 0);
    later(kDay);
    const auto log = raids();
    ASSERT_EQ(log.arrlog_size(), 1);
    GangGrabResReq revenge;
    revenge.set_grabgangid(log.arrlog(0).grabgangid());
    revenge.set_lrevengelogid(log.arrlog(0).lrevengelogid());
    const auto partners =
        ask<GangResGrabQueryStateAck>(MessageId::GangResGrabQueryStateReq, GangResGrabQueryStateReq());
    // A revenge names two partners, taken from those the servers offer. Afterwards the raid is
    // gone from the log, so it can't be avenged again.
    for (int i : {0, 1}) revenge.add_arrgangmember(partners.arrgrabstate(i).actorid());
    EXPECT_EQ(ask<GangGrabResAck>(MessageId::GangGrabResReq, revenge).rescode(), 1);
    EXPECT_EQ(raids().arrlog_size(), 0);
}

TEST(GuildRaid, FailsBeforeGuardsWhomTheirGuildHasMadeStrong) {
    for (const auto& [level, isLost] : {std::pair{1, true}, {100, false}}) {
        stand_in::World world("", "server/players.txt", TABLES);
        auto& state = world.state();
        auto& guilds = *state.mutable_guilds();
        // Leaves just two guilds and one player, the leader of the second, so that only he can
        // raid and only the first can be raided.
        guilds.DeleteSubrange(2, guilds.size() - 2);
        state.clear_players();
        stand_in::Player& raider = *state.add_players();
        raider.set_role(guilds[1].info().leaderid());
        guilds[0].clear_raids();
        guilds[0].clear_guards();
        stand_in::Guard& guard = *guilds[0].add_guards();
        guard.set_level(level);
        for (int id = 1; id <= 3; ++id) {
            stand_in::Goods& general = *raider.add_goods();
            general.set_id(id);
            general.set_model(21);
            raider.add_line_up(id);
            // The raider has three generals; the guard gets copies of the first two only. The
            // guard's level is thus all that differs between the cases: at 1 the raid costs the
            // guild something, at 100 it doesn't. Both raids are logged.
            if (id == 3) break;  // against two
            *guard.add_cards() = general;
            guard.add_formation(id);
        }
        raidGuilds(world);
        ASSERT_EQ(guilds[0].raids_size(), 1);
        EXPECT_EQ(guilds[0].raids(0).lostexp() > 0, isLost) << level;
    }
}

TEST(DuelSeason, BringsItsHonourAndBeginsAnew) {
    struct Veteran : AnswersTest {
        using AnswersTest::ask;
        using AnswersTest::control;
        void TestBody() override {}
    } veteran;
    const auto standing = [&] { return veteran.ask<PlayerPseudoInstantPVPData>(MessageId::AskDuel); };
    const auto before = standing();
    EXPECT_GT(before.predicthonour(), 0);
    // Exactly the length of a duel season, so one change of season lies in between, wherever in it
    // the test begins.
    veteran.control("later " + std::to_string(30 * kDay));
    const auto after = standing();
    EXPECT_EQ(after.honour(), before.honour() + before.predicthonour());
    EXPECT_EQ(after.predicthonour(), 0) << "he hasn't fought yet";
}

TEST_F(CalendarTest, AFriendWhoseGameIsClosedIsSoonAway) {
    AddFriendReq veteran;
    veteran.set_actorid(101);
    ask<AddFriendRes>(MessageId::AddFriendReq, veteran);
    const auto isHere = [&] {
        return ask<FriendListRes>(MessageId::FriendListReq, FriendListReq()).friends(0).state() == 1;
    };
    {
        // The connection closes at the end of the block without a logout. He still counts as
        // present after one minute, but no longer after two.
        Client other = connect(&Ports::gate);
        enter(other, "local-veteran", 101);
        EXPECT_TRUE(isHere());
    }
    later(60);
    EXPECT_TRUE(isHere()) << "he may come back";
    later(60);
    EXPECT_FALSE(isHere());
}

TEST_F(CalendarTest, OnlyPlayersWithAGeneralAreFound) {
    FindActorReq search;
    search.set_type(1);
    search.set_name("");
    search.set_count(200);
    const auto found = ask<FindActorRes>(MessageId::FindActorReq, search);
    EXPECT_GT(found.actorinfo_size(), 0);
    for (const Friend& player : found.actorinfo()) EXPECT_NE(player.actorname(), "");
    AddFriendReq nobody;
    nobody.set_actorid(0);
    EXPECT_EQ(ask<AddFriendRes>(MessageId::AddFriendReq, nobody).rescode(), kRefused);
}
