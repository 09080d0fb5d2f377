/*
 * Checks the town's main layer, the small rules and texts around it, the list of VIP privileges
 * and the panel that sells for ingots. The rule tests call plain functions with tables of values.
 * The others build a Townsman, show a layer, feed it server answers with hears(), let frames pass,
 * and then look at its nodes, its texts or the requests waiting in QXNet's schedule. Player
 * properties, the clock difference and that schedule are shared global state, so a test sets what
 * it needs before it shows a layer and clears the schedule before it counts again.
 */
#include <gmock/gmock.h>

#include "Classes/UI/dialog/qx_rmb_exchange_layer.h"
#include "Classes/UI/mainlayer/hub_folk.h"
#include "Classes/UI/mainlayer/hub_rules.h"
#include "Classes/UI/mainlayer/main_layer.h"
#include "Classes/UI/mainlayer/vip_layer.h"
#include "Classes/UI/mainlayer/ways.h"
#include "Classes/app/screens.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/limit_model.h"
#include "Classes/model/mission_mgr.h"
#include "Classes/proto/ActivityPart.pb.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/WorldBossPart.pb.h"
#include "Classes/script/qx_lua_call_cpp.h"
#include "engine/base/clock.h"
#include "engine/script/bindings/engine.h"
#include "tests/town/player.h"

using testing::HasSubstr;
using testing::Not;

namespace {

TEST(Hub, ShortensLargeAmounts) {
    Townsman player(1);
    // Amounts of up to six digits stay whole. Longer ones are cut, not rounded, to tens of
    // thousands and written in thousands: 1234567 holds 123 times 10000 and gives 1230K, and
    // 99999999 gives 99990K rather than 100000K. Nothing at all is written for zero.
    const std::pair<int, const char*> cases[] = {{0, ""},
                                                 {7, "7"},
                                                 {999999, "999999"},
                                                 {1234567, "1230K\u2009"},
                                                 {99999999, "99990K\u2009"},
                                                 {1987664321, "1987660K\u2009"}};
    for (const auto& [coins, text] : cases) EXPECT_EQ(coinText(coins), text) << coins;
}

TEST(Hub, TellsHowLongAGiftTakes) {
    Townsman player(1);
    // Leading units that are zero are left out, but the smaller ones stay: 60 seconds keep their
    // "0s". 3905 is 3600 + 5 * 60 + 5.
    const std::pair<int, const char*> cases[] = {{7, "7s"}, {60, "1min 0s"}, {3905, "1h 5min 5s"}};
    for (const auto& [seconds, text] : cases) EXPECT_EQ(durationText(seconds), text);
}

TEST(Hub, RewardsPlayersForStayingOnTheirFirstThreeDays) {
    // The evening is 80000 seconds into its day, so three hours later (90800, beyond 86400) the
    // second day has begun. Calendar days count, not spans of 24 hours. From the fourth day on the
    // answer is 0.
    constexpr int day = 86400, evening = 1000 * day + 80000;
    const std::pair<int, int> cases[] = {
        {evening, 1}, {evening + 3600 * 3, 2}, {evening + 2 * day, 3}, {evening + 3 * day, 0}};
    for (const auto& [now, number] : cases) EXPECT_EQ(rewardDay(evening, now), number) << now;
    // The clocks go back between these two moments. Were the winter offset used for the
    // registration too, it would fall on 23:30 of the 25th, and the 27th would count as the third
    // day instead of the second.
    constexpr int lastSummerNight = 1729895400, winter = 1730030400;  // 26 October 2024, 00:30; 27, 13:00
    constexpr int noon = 1000 * day + 12 * hour;
    // The servers leave out what a zone is ahead beyond whole hours.
    const struct {
        // POSIX zones count westwards, so IST-5:30 is ahead of UTC and NST3:30 behind it. With
        // whole hours alone, noon UTC is 17:00 in the first, and midnight comes 7 hours later; in
        // the second it is 09:00, and midnight comes 15 hours later. The half hour is dropped
        // towards zero in both directions.
        const char* zone;
        int registered, now, number;
    } zones[] = {{"CET-1CEST,M3.5.0,M10.5.0/3", lastSummerNight, winter, 2},
                 {"IST-5:30", noon, noon + 7 * hour - minute, 1},
                 {"IST-5:30", noon, noon + 7 * hour, 2},
                 {"NST3:30", noon, noon + 15 * hour - minute, 1},
                 {"NST3:30", noon, noon + 15 * hour, 2}};
    for (const auto& [zone, registered, now, number] : zones) {
        // The C library takes over a changed TZ for certain only after tzset().
        setenv("TZ", zone, 1);
        tzset();
        EXPECT_EQ(rewardDay(registered, now), number) << zone << ' ' << now;
    }
    // The zone belongs to the whole process, so tests that run later would otherwise reckon with
    // the last one of the table.
    unsetenv("TZ");
    tzset();
    EXPECT_EQ(nextOnlineReward(1, 0), 1);
    // Bit n stands for the first day's reward n and bit 0 is unused: with bits 1 and 2 set, the
    // third is next.
    EXPECT_EQ(nextOnlineReward(1, 0b110), 3);
    EXPECT_EQ(nextOnlineReward(2, 0b1111110), 1) << "the first day's bits";
    // The second day's six rewards use bits 7 to 12, right after the first day's 1 to 6. All of
    // them are taken here, and 0 says that nothing is left.
    EXPECT_EQ(nextOnlineReward(2, 0b1111110000000), 0);
}

TEST(Hub, GivesAGiftForEachHalfOfTheServersDay) {
    Townsman player(1);
    // The reference points at the entry inside the user info, so the loop below changes the offset
    // in place instead of adding a second entry.
    SinglePropInfo& offset = *ModelMgr::instance()->getUserInfo()->add_proparr();
    offset.set_npropid(ACTOR_PROP_UTC_OFFSET);
    // Two offsets half a day apart put the same real moment into different halves of the day, so
    // both halves are tried whenever the test runs.
    for (const int hours : {0, 12}) {
        offset.set_npropvalue(hours);
        const bool morning = QXLuaCallCpp::getTodaySeconds() < 43200;
        // Bit 1 marks the morning's gift as taken and bit 2 the afternoon's. A taken gift hides
        // its own half only: with bit 1 set, something is due again from 43200 seconds, noon, on.
        EXPECT_EQ(isHalfDayGiftDue(0b010), !morning);
        EXPECT_EQ(isHalfDayGiftDue(0b100), morning);
    }
}

TEST(Hub, TellsWhatAClosedFeatureTakes) {
    // The screens have to be registered first, since the ways and doors below lead to them by
    // name.
    addScreens();
    Townsman player(1);
    takeWay(gemHouse);
    EXPECT_THAT(Townsman::told(), HasSubstr("9")) << "its level";
    openOrTell(screens::soulShop);
    EXPECT_THAT(Townsman::told(), HasSubstr("12")) << "whichever door leads there";
    // This refusal has nothing to do with the level: a player who lacks no energy is told so.
    takeWay(energyPlus);
    EXPECT_THAT(Townsman::told(), HasSubstr("full of energy"));
}

TEST(Hub, CallsToACompleteMission) {
    Townsman player(10);
    const MainLayer* hub = Townsman::shows(MainLayer::create());
    // The dot is a child that the missions button carries while a mission is complete. The frames
    // come first, so the hub has time to notice the change before the button is looked at.
    const auto calls = [hub] {
        constexpr int dot = 1000, halfASecond = 20;
        Townsman::frames(halfASecond);
        return hub->childByTag(missionsButton)->childByTag(dot) != nullptr;
    };
    EXPECT_FALSE(calls());
    ModelMgr::instance()->getMissionMgr()->onUpdateMissionStatus(1, MISSION_COMPLETE);
    EXPECT_TRUE(calls());
}

TEST(Hub, CallsToARaidOnlyWhileItsBossStands) {
    constexpr int hour = 3600;
    Townsman player(45);
    // The real clock keeps running; only the difference to the servers' time is moved, so that
    // their clock stands at the given minute of a fixed hour. 400000 hours are 1440000000 seconds,
    // which still fits an int. Minute 61 is the first minute of the next hour.
    const auto setMinute = [](int minute) {
        const auto now = static_cast<int>(engine::clock().seconds());
        global().g_timeDiff = 400000 * hour + minute * 60 - now;
    };
    const auto tell = [](int hp) {
        WorldBossInitAck state;
        state.set_rescode(1);
        state.set_ncurhp(hp);
        Townsman::hears(MessageId::WorldBossInitAck, state);
        Townsman::frames(31);
    };
    const std::string call = gameText("WORLDBOSS_MAINLAYERING");
    // Forgets the request after looking, so that the next call tells of new ones only.
    const auto asks = [] {
        const bool asked = QXNet::instance()->schedule().holds(MessageId::WorldBossInitReq);
        QXNet::instance()->schedule().clearSend();
        return asked;
    };
    // The time has to be set before the hub is made, because the hub asks about the boss as soon
    // as it is shown.
    setMinute(10);
    const MainLayer* hub = Townsman::shows(MainLayer::create());
    EXPECT_TRUE(asks());
    tell(900);
    EXPECT_THAT(textsOn(hub), HasSubstr(call));
    // A boss without hit points has fallen, so the call goes although the raid's time is not over.
    tell(0);
    EXPECT_THAT(textsOn(hub), Not(HasSubstr(call)));
    setMinute(55);
    Townsman::frames(31);
    EXPECT_FALSE(asks()) << "the raid is over";
    setMinute(61);
    Townsman::frames(31);
    EXPECT_TRUE(asks()) << "another boss has come";
    tell(900);
    EXPECT_THAT(textsOn(hub), HasSubstr(call));
    Townsman::has(ACTOR_PROP_LEVEL, 19);
    // What is open to the player is worked out again after his level has dropped, and a new hub is
    // made on that basis. The boss stands as before, so only the level can silence the call.
    ModelMgr::instance()->getLimitModelMgr()->init();
    hub = Townsman::shows(MainLayer::create());
    tell(900);
    EXPECT_THAT(textsOn(hub), Not(HasSubstr(call))) << "raids are closed to him";
}

TEST(Hub, DoesWithoutWhatAScriptHasTakenOff) {
    constexpr int someSeconds = 100;
    constexpr engine::Vec2 arena{512, 259};
    Townsman player(45);
    player.own(1);
    Owner::standInLine({1});
    ActorActivityDataAck gifts;
    gifts.set_rescode(1);
    gifts.set_nactivityid(6);
    MainLayer* hub = Townsman::shows(MainLayer::create());
    // The buttons vanish one after the other, and after each the hub gets an answer and many
    // frames, in which it would touch a button it still believed in. Not every button need be
    // there for this player, hence the check for null.
    for (const int tag : {activitiesButton, dailyMissionsButton, missionsButton, dungeonsButton,
                          levelGiftButton, mailButton, onlineRewardsButton}) {
        if (engine::Node* button = hub->childByTag(tag)) engine::takeOff(button);
        Townsman::hears(MessageId::ActorActivityDataAck, gifts);
        Townsman::frames(someSeconds);
    }
    // The finger comes down on the arena hall, which is gone by the time it lifts: the end of a
    // touch must not rely on the house where it began.
    player.press(arena);
    engine::takeOff(hub->childByTag(arenaHall));
    player.lift();

    HubFolk* folk = Townsman::partsOf<HubFolk>(hub)[0];
    // The reference keeps one figure alive after its node and the hub are gone. Some places among
    // the walkers may be empty.
    engine::Ref<engine::Animation> walker;
    for (const auto& figure : folk->walkers())
        if (figure) walker = figure;
    ASSERT_TRUE(walker);
    engine::takeOff(folk);
    hub->loadOK();
    EXPECT_FALSE(walker->parent()) << "the figures leave with their node";
    hub->removeFromParent();
    Townsman::frames(1);
    // The figure runs on alone for a long while, so anything it still had to call on its former
    // node would be called here.
    Townsman::shows(walker.get());
    Townsman::frames(10 * someSeconds);
}

TEST(Hub, StandsFirmUnderTwoFingers) {
    Townsman player(10);
    MainLayer* hub = Townsman::shows(MainLayer::create());
    const engine::Node* town = hub->children().front();
    const engine::Ref<engine::Touch> first = engine::Touch::create(0, {512, 509}),
                                     second = engine::Touch::create(1, {512, 200});  // beside any house
    // Both fingers are down before either is lifted, and each comes in an event of its own. The
    // town must not take this for a pinch and change its scale.
    for (const auto phase : {engine::TouchPhase::began, engine::TouchPhase::ended})
        for (const auto& finger : {first, second}) engine::touches().dispatch(phase, {finger});
    Townsman::frames(10);
    EXPECT_EQ(town->scaleX(), 1);
}

TEST(Vip, ListsWhatALevelBrings) {
    Townsman player(1);
    const auto lines = VIPLayer::privileges(5);
    // Stops the test here if the list is shorter, since the next line reads its third entry.
    ASSERT_EQ(lines.size(), 10u);
    EXPECT_THAT(lines[2], HasSubstr("1.5 times"));
    // The leading space keeps amounts such as "1.2 times" from matching.
    EXPECT_THAT(VIPLayer::privileges(10)[2], HasSubstr(" 2 times"));
    EXPECT_THAT(VIPLayer::privileges(0).back(), testing::StartsWith("5"))
        << "the third one is no privilege there, but has its number";
}

TEST(Exchange, SellsEnergyOnceAndCoinsAgainAndAgain) {
    Townsman player(10);
    Townsman::has(ACTOR_PROP_RMB, 100);
    Townsman::has(ACTOR_PROP_ENERGY_MAX, 150);
    RmbBuyEnergyAck answer;
    // A purchase of coins leaves its panel open for the next one, while energy and card packages
    // close theirs.
    for (const auto& [kind, stays] :
         {std::pair{EXCHANGE_ENERGY, false}, {EXCHANGE_MONEYTREE, true}, {EXCHANGE_CARDPKG, false}}) {
        // Holding a reference allows the panel to be asked whether it runs even after it has
        // closed itself.
        const engine::Ref<QXRMBExchangeLayer> panel = Townsman::shows(QXRMBExchangeLayer::create(kind));
        // The answer is shared by all rounds, and the coins' round leaves 19 in it, so the code
        // has to be set anew.
        answer.set_rescode(1);  // the kind is sometimes missing
        Townsman::hears(MessageId::RmbBuyEnergyAck, answer);
        EXPECT_TRUE(panel->running()) << "that was another panel's purchase";
        panel->doExchange();
        Townsman::hears(MessageId::RmbBuyEnergyAck, answer);
        EXPECT_EQ(panel->running(), stays) << kind;
        if (!stays) continue;
        panel->doExchange();
        // An answer other than 1 closes even the panel that stays open after a success.
        answer.set_rescode(19);
        Townsman::hears(MessageId::RmbBuyEnergyAck, answer);
        EXPECT_FALSE(panel->running()) << kind;
    }
}

TEST(Exchange, SellsNoEnergyToWhoeverHasItAll) {
    Townsman player(10);
    Townsman::has(ACTOR_PROP_RMB, 100);
    Townsman::has(ACTOR_PROP_ENERGY_MAX, 150);
    const engine::Ref<QXRMBExchangeLayer> panel =
        Townsman::shows(QXRMBExchangeLayer::create(EXCHANGE_ENERGY));
    // The energy fills up after the panel has opened, so it is doExchange() that has to look
    // again: it sends nothing and closes the panel.
    Townsman::has(ACTOR_PROP_ENERGY, 150);
    panel->doExchange();
    EXPECT_FALSE(QXNet::instance()->schedule().holds(MessageId::RmbBuyEnergyReq));
    EXPECT_FALSE(panel->running());
}

TEST(Exchange, SellsAtThePriceThatWasShownWhenTheFingerCameDown) {
    constexpr engine::Vec2 confirm{512, 262}, twentyTimes{382, 359};
    Townsman player(45);
    ModelMgr::instance()->getVIP()->setVipLevel(6);
    Townsman::has(ACTOR_PROP_RMB, 8000);
    Townsman::shows(QXRMBExchangeLayer::create(EXCHANGE_MONEYTREE));
    // One finger holds the confirm button while another may tick the twenty-fold purchase, which
    // changes the price. Lifting the first finger then buys nothing. Both rounds use the same
    // panel, so the second also shows that a refused confirmation does not block the next.
    for (const bool ticksMeanwhile : {true, false}) {
        player.press(confirm);
        player.useFinger(1);
        if (ticksMeanwhile) player.tap(twentyTimes);
        player.useFinger(0);
        player.lift();
        EXPECT_EQ(Townsman::sent(MessageId::RmbBuyEnergyReq), ticksMeanwhile ? 0u : 1u);
    }
}

TEST(Exchange, CountsWhatIsLeftToday) {
    Townsman player(10);
    ModelMgr::instance()->getVIP()->setVipLevel(3);  // 11 times coins, 4 times energy
    // Both counts share one number, energy in the upper 16 bits and coins in the lower: 4 - 3
    // leaves 1 purchase of energy, and 11 - 5 leaves 6 of coins.
    Townsman::has(ACTOR_PROP_BOUGHT_TODAY, 3 << 16 | 5);
    EXPECT_EQ(QXRMBExchangeLayer::create(EXCHANGE_ENERGY)->getLeftDui(), 1);
    EXPECT_EQ(QXRMBExchangeLayer::create(EXCHANGE_MONEYTREE)->getLeftDui(), 6);
    // More bought than the level allows, 9 of 4 and 50 of 11, gives 0 and not a negative number.
    Townsman::has(ACTOR_PROP_BOUGHT_TODAY, 9 << 16 | 50);
    EXPECT_EQ(QXRMBExchangeLayer::create(EXCHANGE_ENERGY)->getLeftDui(), 0);
    EXPECT_EQ(QXRMBExchangeLayer::create(EXCHANGE_MONEYTREE)->getLeftDui(), 0);
}

}  // namespace
