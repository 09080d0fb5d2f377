/*
 * Checks the points season: its phases and opening hours, its fights and the spirits they need,
 * its shop and its rewards. The fixture holds the servers' time by setting the difference to the
 * engine's clock, so hours or days pass without waiting. Most tests open the screen, let it hear
 * replies and tap, then read its texts, the tip or the count of waiting requests. That count lives
 * in a shared schedule, which the fixture empties after each test.
 */
#include <gmock/gmock.h>

#include <cstdlib>
#include <ctime>

#include "Classes/UI/components/look.h"
#include "Classes/UI/season/point_shop.h"
#include "Classes/UI/season/points_ranks.h"
#include "Classes/UI/season/qx_arena_points_layer.h"
#include "Classes/UI/season/qx_arena_points_result_layer.h"
#include "Classes/app/screens.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/arena.h"
#include "Classes/net/net_recv_schedule.h"
#include "Classes/net/qx_net.h"
#include "Classes/proto/ActivityPart.pb.h"
#include "Classes/script/qx_lua_call_cpp.h"
#include "engine/base/clock.h"
#include "tests/town/player.h"

namespace {

using testing::HasSubstr;

constexpr int second = 1;

class SeasonTest : public testing::Test {
  protected:
    // The properties begin at 0, so the servers' hours are those of UTC unless a test sets an
    // offset. The season is marked open, and the time is noon.
    SeasonTest() : player(45) {
        addScreens();
        for (const int id : {ACTOR_PROP_UTC_OFFSET, ACTOR_PROP_POINT_SHOP, ACTOR_PROP_ARENA_POINTS}) {
            SinglePropInfo& property = *models().getUserInfo()->add_proparr();
            property.set_npropid(id);
            property.set_npropvalue(0);
        }
        QXLuaCallCpp::setArenaPointOpenFlag(true);
        arena().setArenaPopImgFlag(true);
        timeIs(noon);
    }
    // Requests left in the shared schedule would be counted by the next test.
    ~SeasonTest() override { QXNet::instance()->schedule().clearSend(); }

    static constexpr int noon = 1735732800;  // 1 January 2025, 12:00 UTC
    static void timeIs(int moment) {
        // The time of the game is the clock plus this difference: with the clock at 1735732000 and
        // noon wanted, the difference is 800.
        global().g_timeDiff = moment - static_cast<int>(engine::clock().seconds());
    }
    static void passSeconds(int seconds) {
        // Only the difference jumps. The 31 frames are just over a second at 30 a second, enough
        // for a countdown that ticks once a second to notice.
        global().g_timeDiff += seconds;
        Townsman::frames(31);
    }
    static size_t sent(MessageId id) { return QXNet::instance()->schedule().count(id); }

    // Gives the screen a rival, the time left and 5 spirits, enough for any attack. The default of
    // three days lies well within the fights, which end a day before the season does.
    QXArenaPointsLayer* open(int untilEnd = 3 * day) {
        auto* screen = Townsman::shows(QXArenaPointsLayer::create());
        CombatStatistics rival;
        rival.set_actorid(7);
        rival.set_name("Rival");
        rival.set_points(20);
        Townsman::hears(MessageId::CombatStatistics, rival);
        lasts(untilEnd);
        spirits(5);
        // The countdown is now one second below untilEnd. A test that compares the exact time adds
        // that second beforehand.
        passSeconds(1);
        return screen;
    }
    static void lasts(int seconds) {
        SeasonRemainder left;
        // Ticks are milliseconds. The long factor keeps the product from overflowing an int, which
        // would happen beyond some 24 days.
        left.set_tick(seconds * 1000LL);
        Townsman::hears(MessageId::SeasonRemainder, left);
    }
    static void spirits(int number, int risen = 0) {
        Morale state;
        state.set_rescode(1);
        state.set_morale(number);
        // 3725 seconds are 1 hour, 2 minutes and 5 seconds, of which a test looks for 02:05.
        state.set_tick(3725 * 1000);
        state.set_count(risen);
        Townsman::hears(MessageId::Morale, state);
    }
    void tap(engine::Vec2 at) {
        player.press(at);
        player.lift();
        // Runs two frames, one more than the player's own tap.
        Townsman::frames(2);
    }

    static constexpr engine::Vec2 attack = {583, 106}, fullForce = {843, 106};
    Townsman player;
};

}  // namespace

TEST(SeasonClock, PassesFromFightsToExchangeADayBeforeTheEnd) {
    using Phase = SeasonPhase;
    // Fights count down to one day before the end, the exchange to 30 minutes before it, and
    // closing to the end itself: 45 minutes leave 15 of the exchange. A border belongs to the
    // earlier phase, so exactly one day is still fights with 0 left. Below zero the phase is
    // unknown.
    const struct {
        int64_t untilEnd;
        Phase phase;
        int64_t left;
    } cases[] = {{7 * day, Phase::fights, 6 * day},
                 {day + second, Phase::fights, second},
                 {day, Phase::fights, 0},
                 {day - second, Phase::exchange, day - second - 30 * minute},
                 {45 * minute, Phase::exchange, 15 * minute},
                 {30 * minute, Phase::exchange, 0},
                 {30 * minute - second, Phase::closing, 30 * minute - second},
                 {0, Phase::closing, 0},
                 {-1, Phase::unknown, 0}};
    for (const auto& one : cases) {
        const SeasonClock clock = SeasonClock::at(one.untilEnd);
        EXPECT_EQ(clock.phase, one.phase) << one.untilEnd;
        EXPECT_EQ(clock.left, one.left) << one.untilEnd;
    }
}

// The season ends at the same moment for everybody. The hours of each day and the dates are those of the
// servers, and the device's own zone plays no part.
TEST_F(SeasonTest, ListsLastSeasonsPlayersWhateverTheCode) {
    auto* ranks = Townsman::shows(QXPVPPointsPreRankLayer::create());
    GetRankRes page;
    // Other replies here carry 1. This one carries 0, and its players must be listed all the same.
    page.set_rescode(0);
    page.add_rankinfos()->set_name("Zebulon");
    Townsman::hears(MessageId::LastSeasonRanks, page);
    Townsman::frames(1);
    EXPECT_THAT(textsOn(ranks), HasSubstr("Zebulon"));
}

TEST_F(SeasonTest, SpeaksOfVictoriesInARowOnlyWhileThereAreSome) {
    rememberFight(PVPReplay(), 0);
    auto* result = Townsman::shows(QXArenaPointsResultLayer::create());
    SelfPVPInfo standing;
    // The next streak stays at 3 throughout, so only the current one can decide whether the words
    // appear.
    standing.set_nextwinstreak(3);
    for (const int streak : {0, 1}) {
        standing.set_winstreak(streak);
        Townsman::hears(MessageId::SelfPVPInfo, standing);
        EXPECT_EQ(textsOn(result).find("in a row") != std::string::npos, streak > 0);
    }
}

TEST_F(SeasonTest, KeepsItsTimesInEveryZone) {
    constexpr int monday = 1735516800;  // 30 December 2024, 00:00 UTC
    // In these zone strings the sign is turned round: CST-8 is eight hours ahead of UTC and EST5
    // five behind. Opening follows the servers' hours, from six in the morning: with offset 8,
    // 21:00 UTC is 05:00 and closed, 22:00 UTC is 06:00 and open.
    const struct {
        const char* device;
        int serverOffset, moment;
        bool open;
        const char* left;
    } cases[] = {{"UTC0", 0, monday + 5 * hour, false, "5d19h0min"},
                 {"UTC0", 0, monday + 6 * hour, true, "5d18h0min"},
                 {"EST5", 0, monday + 5 * hour, false, "5d19h0min"},
                 {"CST-8", 8, monday + 5 * hour, true, "5d19h0min"},
                 {"CST-8", 8, monday + 21 * hour, false, "5d3h0min"},
                 {"CST-8", 8, monday + 22 * hour, true, "5d2h0min"},
                 {"EST5", -5, monday + 10 * hour, false, "5d14h0min"},
                 {"EST5", -5, monday + 11 * hour, true, "5d13h0min"}};
    QXLuaCallCpp::setArenaPointOpenTime(monday, 7);
    for (const auto& one : cases) {
        SCOPED_TRACE(std::string(one.device) + ' ' + std::to_string((one.moment - monday) / hour));
        setenv("TZ", one.device, 1);
        // The C library takes up the changed variable here, so that local times follow the
        // device's zone of this case.
        tzset();
        timeIs(one.moment);
        Townsman::has(ACTOR_PROP_UTC_OFFSET, one.serverOffset);
        EXPECT_EQ(QXArenaPointsLayer::checkOpen(false), one.open);
        // The same in every case, as neither zone may move the dates. The end is the start plus
        // seven days, 6 January.
        EXPECT_EQ(QXLuaCallCpp::getArenaPointOpenTime(), "12.30~1.6");
        // The added second makes up for the one that open lets pass. At 05:00 on Monday 6 days and
        // 19 hours remain, and without the last day, which has no fights, the screen shows 5d19h.
        auto* screen = open(monday + 7 * day - one.moment + second);
        std::string text = textsOn(screen);
        text.erase(std::remove(text.begin(), text.end(), ' '), text.end());
        EXPECT_THAT(text, HasSubstr(one.left));
        screen->removeFromParent();
    }
    // Takes the zone away again, so later tests do not inherit it.
    unsetenv("TZ");
    tzset();
}

TEST_F(SeasonTest, RefusesFightsOnTheLastDayBeforeAnybodyPaysForSpirits) {
    for (const int moment : {noon, noon - 8 * hour}) {  // also before the day's fights would begin
        timeIs(moment);
        // With 23 hours left the exchange has begun. Having no spirits could also lead to an offer
        // to buy some, so the refusal has to come before that.
        auto* screen = open(day - hour);
        spirits(0);
        tap(attack);
        EXPECT_THAT(Townsman::told(), HasSubstr("fights are over"));
        screen->removeFromParent();
    }
    EXPECT_EQ(sent(MessageId::FightSeason), 0u);
}

TEST_F(SeasonTest, FightsOnceHoweverOftenThePlayerTaps) {
    open();
    tap(attack);
    tap(attack);
    // The first request is still unanswered, so the second tap must add none.
    EXPECT_EQ(sent(MessageId::FightSeason), 1u);
}

TEST_F(SeasonTest, TakesNoClarionsForSpiritsThatHaveRisenMeanwhile) {
    constexpr engine::Vec2 useClarions = {362, 242};
    auto* screen = open();
    // Full force needs 5 spirits: with 3 the offer asks for 2 clarions, and with 4 for 1, changing
    // while it is open.
    spirits(3);
    tap(fullForce);
    EXPECT_THAT(textsOn(screen), HasSubstr("it takes 2"));
    spirits(4);
    EXPECT_THAT(textsOn(screen), HasSubstr("it takes 1"));
    spirits(5);
    // With 5 spirits nothing is lacking and the offer is gone, so a tap where its button was must
    // spend nothing. Full force then starts the fight directly.
    tap(useClarions);
    EXPECT_EQ(sent(MessageId::RecoverMorale), 0u) << "the offer has gone";
    tap(fullForce);
    EXPECT_EQ(sent(MessageId::FightSeason), 1u);
}

// A lost reply makes the game ask for the player's values anew, and those know nothing of the season.
TEST_F(SeasonTest, KeepsItsGoodsWhenThePlayersValuesComeAnew) {
    PointShopInfo first;
    first.set_idx(0);
    arena().setSeason(1);
    const int item = PointShop::offerOf(first).item;
    // The player's value falls back to 0 while the arena keeps season 1, and the goods have to
    // follow the arena.
    Townsman::has(ACTOR_PROP_POINT_SHOP, 0);
    EXPECT_EQ(PointShop::offerOf(first).item, item);
    arena().setSeason(0);
    // Shows that the two seasons do sell different things; otherwise the check before would prove
    // nothing.
    EXPECT_NE(PointShop::offerOf(first).item, item);
}

TEST_F(SeasonTest, OpensAnewWhenTheFightsEndAndInAnotherSeason) {
    int opened = 0;
    // Takes the place of the real screen, so each opening is only counted.
    engine::addScreen(screens::pointsArena, [&opened](const auto&) { ++opened; });
    // The fights have one more minute, so the two minutes that pass lead over into the exchange
    // and open the screen once.
    auto* screen = open(day + minute);
    EXPECT_EQ(opened, 0);
    passSeconds(2 * minute);
    EXPECT_EQ(opened, 1);
    screen->removeFromParent();

    screen = open(2 * day);
    passSeconds(hour);
    // One hour on, one hour less: this agrees with the running countdown and changes nothing. Six
    // days do not fit it, so they mean another season and open the screen anew.
    lasts(2 * day - hour);
    EXPECT_EQ(opened, 1) << "told again";
    lasts(6 * day);
    EXPECT_EQ(opened, 2);
    screen->removeFromParent();

    open(2 * day);
    // Passes the end of the season in one leap, without going through the phases between.
    passSeconds(3 * day);
    EXPECT_EQ(opened, 3) << "the device slept: nothing there may be bought any more";
    // Puts the real screen back. The counting one refers to a local variable that ends with this
    // test.
    addScreens();
}

TEST_F(SeasonTest, LeadsBackWhenNobodyTellsWhichSeasonItIs) {
    engine::openScreen(screens::pointsArena);
    Townsman::frames(2);
    // The wait ends without any answer, and within the next 40 frames the ladder has to be there
    // instead.
    QXNet::instance()->clearWaitMsg();
    Townsman::frames(40);
    EXPECT_THAT(textsOn(engine::director().runningScene()), HasSubstr(gameText("ARENA_LADDER")));
}

TEST_F(SeasonTest, BeginsOnTheDateThatTheServersHave) {
    // Midnight at the servers is 16:00 UTC on 29 December. Without the offset of 8 hours the
    // season would seem to begin on the 29th.
    constexpr int64_t monday = 1735516800 - 8 * hour;  // 30 December 2024, 00:00, eight hours ahead of UTC
    Townsman::has(ACTOR_PROP_UTC_OFFSET, 8);
    engine::openScreen(screens::pointsArena);
    Townsman::frames(2);
    PointPVPStartTime season;
    season.set_starttick(monday * 1000);
    season.set_days(7);
    Townsman::hears(MessageId::PointPVPStartTime, season);
    EXPECT_EQ(QXLuaCallCpp::getArenaPointOpenTime(), "12.30~1.6");
}

TEST_F(SeasonTest, CountsTheTimeToTheNextSpiritUntilNoMoreRise) {
    auto* screen = open();
    spirits(2);
    EXPECT_THAT(textsOn(screen), HasSubstr("02:05"));
    // Both replies have 2 spirits and the same tick. Only the 18 that have already risen make the
    // countdown disappear.
    spirits(2, 18);
    EXPECT_THAT(textsOn(screen), testing::Not(HasSubstr("02:05")));
}

TEST_F(SeasonTest, SellsOnlyWhatIsLeftAndCanBePaid) {
    Season season;
    std::string bought;
    // Writes down each purchase, so "0x2 " means two of offer 0. The season is changed further
    // below, and the shop has to go by its new points.
    auto* shop = Townsman::shows(PointShop::create({372, 400}, season, [&](int offer, int count) {
        bought += std::to_string(offer) + 'x' + std::to_string(count) + ' ';
    }));
    // Season 0 sells five of its first offer for 20 points each. The list begins with another one.
    PointShopDataAck offers;
    // Offer 2 has 3 left and offer 0 has 2. The shop lists them in reverse, so the buttons tapped
    // below belong to offer 0.
    for (const auto& [number, left] : {std::pair{2, 3}, {0, 2}}) {
        PointShopInfo& offer = *offers.add_info();
        offer.set_idx(number);
        offer.set_num(left);
    }
    shop->setOffers(offers);
    Townsman::frames(2);
    // Of the last one, which stands first.
    constexpr engine::Vec2 minus = {120, 324}, plus = {220, 324}, buy = {300, 328};
    const auto refusal = [&] {
        tap(buy);
        return Townsman::told();
    };
    // One piece costs 20, so 19 points are one too few.
    season.storePoints = 19;
    EXPECT_EQ(refusal(), gameText("PVP_TXT_POINT_NO"));
    season.storePoints = 40;
    // The count starts at 1, goes up to 4 and back to 2. It may pass what is left or can be paid,
    // since the limits are checked on buying: stopping at 2 on the way up would end at 1.
    for (const engine::Vec2 quick : {plus, plus, plus, minus, minus}) tap(quick);
    EXPECT_EQ(refusal(), "");
    EXPECT_EQ(bought, "0x2 ");
    const std::string pointsFor = gameText("PVP_TXT_POINT");
    // Finds the price by its whole text. If no label has it, the default colour comes back.
    const auto colourOf = [&](const std::string& price) {
        for (const engine::Label* label : Townsman::partsOf<engine::Label>(shop))
            if (label->text() == pointsFor + price) return label->colour();
        return engine::Colour();
    };
    EXPECT_EQ(colourOf("40"), look::green);
    // Three pieces cost 60 points, more than the 40 there are, and only 2 are left. The price
    // turns red, buying is refused, and the list of purchases stays as it was.
    tap(plus);
    EXPECT_EQ(colourOf("60"), look::red);
    EXPECT_THAT(refusal(), HasSubstr("2 more"));
    EXPECT_EQ(bought, "0x2 ");
}

// The servers answer a claim without saying which one: what has been claimed since tells it, and is told
// once.
TEST_F(SeasonTest, ClaimsTheRewardThatWasTouchedHoweverTheServersAnswer) {
    constexpr int activity = 120;
    // Tells how far the activity has come and which rewards are claimed, one bit for each, then
    // returns all texts of the scene.
    const auto awards = [](int claimed) {
        ActorActivityDataAck told;
        told.set_rescode(1);
        told.set_nactivityid(activity);
        told.set_nactivitydata(340);
        told.set_nprizeflag(claimed);
        Townsman::hears(MessageId::ActorActivityDataAck, told);
        Townsman::frames(2);
        return textsOn(engine::director().runningScene());
    };
    arena().setArenaPopImgFlag(false);
    open();
    constexpr engine::Vec2 awardsTab = {96, 520}, second = {860, 395};
    awards(0);
    tap(awardsTab);
    tap(second);
    // The second tap comes before any answer and must not claim again.
    tap(second);
    EXPECT_EQ(sent(MessageId::ActorActivityReq), 1u);
    // No reward is marked as claimed yet, so nothing may be announced.
    EXPECT_THAT(awards(0), testing::Not(HasSubstr("gained")));
    ActorActivityAck answer;
    answer.set_nactivityid(activity);
    answer.set_rescode(1);
    // Names the activity but not the reward. Which one it was shows only in the next data, where 1
    // << 2 sets the bit of the reward that was touched.
    Townsman::hears(MessageId::ActorActivityAck, answer);
    EXPECT_THAT(awards(1 << 2), HasSubstr("8000"));
    EXPECT_THAT(awards(1 << 2), HasSubstr("gained"));
    tap(second);
    // With the bit set the reward cannot be claimed again, so the earlier request remains the only
    // one.
    EXPECT_EQ(sent(MessageId::ActorActivityReq), 1u) << "it has been claimed";
}
