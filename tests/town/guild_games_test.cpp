/*
 * Checks the games of a guild: the banquet and its meals, the dungeon, and the raids on other
 * guilds. The rules are tried first as plain functions and small classes, with tables of numbers
 * that include the edges. The tests of the GuildGames fixture then create the layers and play the
 * servers' messages to them. There the guild usually comes first, as MyGangRes, because what a
 * layer offers depends on the guild's level and banquet as well as on the answers that follow.
 * guildWith() and standingIn() build those guilds for both kinds of test.
 */
#include <gmock/gmock.h>

#include "Classes/UI/components/qx_anim_layers.h"
#include "Classes/UI/components/ui_number.h"
#include "Classes/UI/guild_games/banquet_table.h"
#include "Classes/UI/guild_games/banquet_view.h"
#include "Classes/UI/guild_games/dungeon_view.h"
#include "Classes/UI/guild_games/guild_active.h"
#include "Classes/UI/guild_games/meal_layer.h"
#include "Classes/UI/guild_games/plunder_combat.h"
#include "Classes/UI/guild_games/plunder_lists.h"
#include "Classes/UI/guild_games/plunder_partners.h"
#include "Classes/UI/guild_games/plunder_view.h"
#include "Classes/app/screens.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/guild_script.h"
#include "Classes/proto/Pvp.pb.h"
#include "engine/script/script_engine.h"
#include "tests/town/player.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

// Takes seconds and stores milliseconds. The parameter has 64 bits for that reason: 1700000000
// times 1000 would not fit into 32.
GangInfo guildWith(int64_t banquetOpened, int times = 1, int level = 5) {
    GangInfo guild;
    guild.set_gangid(7);
    guild.set_gangname("Red Banner");
    guild.set_ganglevel(level);
    guild.set_banquetopentime(banquetOpened * 1000);
    guild.set_banquettimes(times);
    return guild;
}

MyGangRes standingIn(int position, const GangInfo& guild) {
    MyGangRes mine;
    mine.set_rescode(guildMember);
    mine.set_position(position);
    *mine.mutable_info() = guild;
    return mine;
}

TEST(Banquet, IsOnForAnHourAlsoByClocksThatDifferALittle) {
    // An empty result is written as -1, so that it differs from 0, which still counts as a banquet
    // in its last second.
    constexpr int opened = 1700000000, none = -1;
    const struct {
        int64_t opened;
        int now, left;
    } cases[] = {{opened, opened, hour},
                 {opened, opened + 1, hour - 1},
                 {opened, opened + hour, 0},
                 {opened, opened + hour + 1, none},
                 {opened, opened - 10, hour},
                 {opened, opened - 11, none},
                 {0, opened, none},
                 {0, 5, none},
                 {-5, 0, none}};
    for (const auto& one : cases)
        EXPECT_EQ(banquetTimeLeft(guildWith(one.opened), one.now).value_or(none), one.left)
            << one.now - one.opened;
}

TEST(Meal, GivesAShareOfWhatIsLeftForTheTapsWithinItsTime) {
    // The numbers fit 18 taps to a course and ten courses to a meal. From 0 percent, 17 taps stay
    // in course 0 and 18 begin course 1. The share starts 10 above what was eaten and grows by 10
    // a course: 55 percent gives 65, and 9 taps later 70. It ends at 100, however many taps
    // follow.
    const struct {
        int eaten, taps;
        float seconds;
        int course, share;
    } cases[] = {{0, 0, 20, 0, 10},     {0, 17, 20, 0, 19},    {0, 18, 20, 1, 20},
                 {0, 180, 19, 10, 100}, {0, 500, 19, 10, 100}, {55, 0, 20, 5, 65},
                 {55, 9, 20, 6, 70},    {99, 1, 20, 9, 100},   {0, 180, 20, 0, 10}};
    for (const auto& one : cases) {
        Meal meal(one.eaten);
        // Serves the last case only. Its time runs out before the first tap, so 180 taps that
        // would have finished the meal leave it at course 0 and a share of 10.
        if (one.seconds >= Meal::seconds && one.taps == 180) meal.pass(one.seconds);
        for (int i = 0; i < one.taps; ++i) meal.tap();
        meal.pass(one.seconds);
        EXPECT_EQ(meal.course(), one.course) << one.eaten << "%, " << one.taps;
        EXPECT_EQ(meal.share(), one.share) << one.eaten << "%, " << one.taps;
        // No tap counts any more, either because the time is up or, in the cases with 19 seconds,
        // because the taps have finished the meal.
        EXPECT_EQ(meal.tap(), Meal::tooLate);
    }
    BangquetInfo all, eaten;
    all.set_cardpoint(200);
    all.set_power(41);
    eaten.set_cardpoint(50);
    eaten.set_power(90);
    // Half of what is left: 200 less 50 is 150, and 50 percent of it is 75. Of the power more has
    // been eaten than there is, 90 against 41, and the result is held at 0 and not negative.
    EXPECT_EQ(mealOf(all, eaten, 50).cardpoint(), 75);
    EXPECT_EQ(mealOf(all, eaten, 50).power(), 0);
}

TEST(PlunderTeam, TakesWhoHasNotFoughtOnTheServersDay) {
    constexpr int today = 86400;
    const auto member = [](int actor, int fought, int position = 0) {
        GangResGrabState state;
        state.set_actorid(actor);
        state.set_lasttime(fought);
        state.set_position(position);
        return state;
    };
    // Two members are needed for a raid and three are the most, as the calls of isReady() and
    // toggle() below show.
    PlunderTeam team(2, 3);
    team.setMembers({member(1, today + 1, 7), member(2, today), member(3, 0, 6), member(4, 0), member(5, 0)},
                    today);
    std::vector<int> order;
    for (const GuildPlunderMember& one : team.members()) order.push_back(one.state.actorid());
    // Actor 3 leads by position 6, followed by 5, 4 and 2, which share position 0 and stand with
    // the higher number first. Actor 1 comes last in spite of position 7, because it has fought
    // since the day began.
    EXPECT_THAT(order, ElementsAre(3, 5, 4, 2, 1));
    // toggle() takes the place in the sorted list and not the number of the actor, so 4 means
    // actor 1.
    EXPECT_FALSE(team.toggle(4)) << "has fought";
    EXPECT_TRUE(team.toggle(0));
    EXPECT_FALSE(team.isReady(1));
    EXPECT_TRUE(team.toggle(1));
    EXPECT_TRUE(team.isReady(1));
    // The argument is the number of raids left. Enough members alone do not make a team ready.
    EXPECT_FALSE(team.isReady(0)) << "no raids left";
    EXPECT_TRUE(team.toggle(2));
    EXPECT_FALSE(team.toggle(3)) << "enough";
    // A second toggle takes a member out again. Actor 3 leaves, and the others keep their order.
    EXPECT_TRUE(team.toggle(0));
    EXPECT_THAT(team.actors(), ElementsAre(5, 4));
    // Actor 1 fought at 86401, which lies before the new day's start at 172800, so the fight no
    // longer counts. The choice made for the old day is dropped as well.
    team.beginAnew(2 * today);
    EXPECT_EQ(team.chosen(), 0);
    EXPECT_FALSE(team.members().back().hasFought) << "a new day";
}

TEST(PlunderTeam, NamesTheRaidThatItAvenges) {
    const GangGrabResReq raid = plunderRequest({3, "Jade Bridge", std::nullopt}, {5, 4});
    EXPECT_FALSE(raid.has_lrevengelogid());
    EXPECT_EQ(raid.grabgangid(), 3);
    EXPECT_THAT(raid.arrgangmember(), ElementsAre(5, 4));
    // A log number of 0 is a real one and has to be sent. As an unset field also reads as 0, only
    // has_lrevengelogid() can tell the two apart.
    EXPECT_EQ(plunderRequest({3, "Jade Bridge", 0}, {}).lrevengelogid(), 0);
    EXPECT_TRUE(plunderRequest({3, "Jade Bridge", 0}, {}).has_lrevengelogid());
}

TEST(Dungeon, OffersWhatTheGuildsRulesLeave) {
    const auto state = [](int left, int resets, int updated = 0) {
        GangDungeonMsgInfo info;
        info.set_leftnum(left);
        info.set_resetnum(resets);
        info.set_updatetime(updated);
        return info;
    };
    DungeonTerms terms;
    // The level is looked at first, even with three fights left. Then fights that are left go
    // before a reset, and a reset is offered only while none has been used: with the default
    // terms, one reset is the limit.
    EXPECT_EQ(dungeonOffer(state(3, 0), false, terms), DungeonOffer::levelTooLow);
    EXPECT_EQ(dungeonOffer(state(3, 1), true, terms), DungeonOffer::fight);
    EXPECT_EQ(dungeonOffer(state(0, 0), true, terms), DungeonOffer::reset);
    EXPECT_EQ(dungeonOffer(state(0, 1), true, terms), DungeonOffer::nothing);

    // The value for "never" is far from -1, because -1 is a real answer here: the souls are
    // overdue. It stays at -1 however long they have been so, and a clock that runs 500 seconds
    // behind still gives the full three hours.
    constexpr int updated = 1700000000, never = -100;
    const struct {
        int updated, passed, left;
    } cases[] = {{updated, 0, 3 * hour},      {updated, -500, 3 * hour}, {updated, 3 * hour, 0},
                 {updated, 3 * hour + 1, -1}, {updated, 90 * hour, -1},  {0, 0, never}};
    for (const auto& one : cases)
        EXPECT_EQ(soulsReturnIn(state(0, 0, one.updated), terms, updated + one.passed).value_or(never),
                  one.left)
            << one.passed;
    // Without a period the souls have no time to come back at, so there is no answer instead of 0.
    terms.period = 0;
    EXPECT_FALSE(soulsReturnIn(state(0, 0, updated), terms, updated));
}

class GuildGames : public testing::Test {
  protected:
    // Both properties exist from the start with the value 0, so a layer that looks them up finds
    // an entry.
    GuildGames() : player(45) {
        addScreens();
        for (const int id : {ACTOR_PROP_GUILD_PLUNDERS, ACTOR_PROP_UTC_OFFSET}) {
            SinglePropInfo& property = *ModelMgr::instance()->getUserInfo()->add_proparr();
            property.set_npropid(id);
            property.set_npropvalue(0);
        }
    }
    Townsman player;
};

TEST_F(GuildGames, LeadToTheBanquetWhoeverMayGo) {
    // One banquet is a minute old and still on, the other ended an hour ago. They are reckoned
    // from the servers' clock, since the page compares them with the same clock.
    const int now = global().getServerTime(), on = now - 60, off = now - 2 * hour;
    const struct {
        int position;
        GangInfo guild;
        int code;
        // Position 0 may enter a banquet but not open one; 5 may open it, free for the first time
        // and for ingots after that. An opening 5 seconds ahead is within the tolerance and counts
        // as on, one an hour ahead does not. Code 820 bars the player though the banquet is on.
        BanquetWay way;
    } cases[] = {{0, guildWith(on), 1, BanquetWay::enter},
                 {0, guildWith(off), 1, BanquetWay::notAllowed},
                 {5, guildWith(off), 1, BanquetWay::openForIngots},
                 {5, guildWith(0, 0), 1, BanquetWay::open},
                 {5, guildWith(now + 5), 1, BanquetWay::enter},
                 {5, guildWith(now + hour, 2), 1, BanquetWay::open},
                 {7, guildWith(on, 3), 1, BanquetWay::enoughToday},
                 {7, guildWith(off, 1, 1), 1, BanquetWay::levelTooLow},
                 {7, guildWith(on), 820, BanquetWay::barred}};
    for (const auto& one : cases) {
        const auto controler = std::make_shared<GuildControler>(guildActivities);
        controler->setMyGangRes(standingIn(one.position, one.guild));
        auto* page = Townsman::shows(GuildActive::create(controler));
        BangquetInfoRes eaten;
        eaten.set_rescode(one.code);
        Townsman::hears(MessageId::BangquetInfoRes, eaten);
        // The difference of the pointers is the number of the case, which a failure then names.
        EXPECT_EQ(page->banquetWay(), one.way) << &one - cases;
        page->removeFromParent();
    }
}

TEST_F(GuildGames, LetTheBanquetGlowForWhoeverIsHungry) {
    const auto controler = std::make_shared<GuildControler>(guildActivities);
    const MyGangRes mine = standingIn(0, guildWith(global().getServerTime()));
    controler->setMyGangRes(mine);
    auto* page = Townsman::shows(GuildActive::create(controler));
    const auto glows = [page] { return !Townsman::partsOf<RepeatSuperAnimLayer>(page).empty(); };
    constexpr int fill = 200;
    // One point short of the fill the banquet still glows, and at exactly 200 it stops.
    for (const int points : {0, fill - 1, fill}) {
        BangquetInfoRes eaten;
        eaten.mutable_info()->set_cardpoint(points);
        Townsman::hears(MessageId::BangquetInfoRes, eaten);
        EXPECT_EQ(glows(), points < fill) << points;
    }
    // The player had eaten the fill, so the glow can only return if the reminder makes the page
    // forget the points of the last banquet.
    Townsman::hears(MessageId::BangquetReminder, MyGangRes());
    Townsman::hears(MessageId::MyGangRes, mine);
    EXPECT_TRUE(glows()) << "the next banquet";
}

TEST_F(GuildGames, CountAMealOnlyByTheServersWord) {
    auto* view = Townsman::shows(GuildGameViewChiBaoZi::create());
    Townsman::hears(MessageId::MyGangRes, standingIn(0, guildWith(global().getServerTime())));
    BangquetInfoRes eaten;
    eaten.set_rescode(1);
    eaten.mutable_info()->set_cardpoint(100);
    Townsman::hears(MessageId::BangquetInfoRes, eaten);
    EXPECT_THAT(textsOn(view), HasSubstr("100"));
    // Posts what the end of a meal would post, with a share of 50, so that the view sends its
    // request without a meal being played.
    engine::notices().post("_GAMEOVER", 50);
    EXPECT_TRUE(Owner::asked(MessageId::BangquetEatRes));
    BangquetEatRes answer;
    answer.set_rescode(19);
    Townsman::hears(MessageId::BangquetEatRes, answer);
    EXPECT_THAT(Townsman::told(), Not(HasSubstr("You gained")));
    // The points are unchanged and the meal was refused, so there is nothing to tell.
    Townsman::hears(MessageId::BangquetInfoRes, eaten);
    EXPECT_THAT(Townsman::told(), Not(HasSubstr("You gained")));
    answer.set_rescode(1);
    Townsman::hears(MessageId::BangquetEatRes, answer);
    eaten.mutable_info()->set_cardpoint(150);
    Townsman::hears(MessageId::BangquetInfoRes, eaten);
    // The gain is the difference between two states, 150 less 100. It is not taken from the share
    // that was posted before.
    EXPECT_THAT(Townsman::told(), HasSubstr("You gained 50 general points"));
    // The same answer once more, with the points still at 150. Nothing has been gained since the
    // last state, and so nothing may be told a second time.
    Townsman::hears(MessageId::BangquetEatRes, answer);
    Townsman::hears(MessageId::BangquetInfoRes, eaten);
    EXPECT_THAT(Townsman::told(), Not(HasSubstr("You gained"))) << "the answer was late";
}

TEST_F(GuildGames, ServeWhoeverIsNotBarredWhateverTheCode) {
    const struct {
        int code;
        bool eats;
    } cases[] = {{0, true}, {1, true}, {820, false}};
    auto* view = Townsman::shows(GuildGameViewChiBaoZi::create());
    Townsman::hears(MessageId::MyGangRes, standingIn(0, guildWith(global().getServerTime())));
    for (const auto& [code, eats] : cases) {
        BangquetInfoRes state;
        state.set_rescode(code);
        // Gives each case a number of its own, 30, 31 and 850, so that the text proves that this
        // answer has been shown and not an earlier one.
        state.mutable_info()->set_cardpoint(30 + code);
        Townsman::hears(MessageId::BangquetInfoRes, state);
        EXPECT_THAT(textsOn(view), HasSubstr(std::to_string(30 + code)));
        EXPECT_EQ(textsOn(view).find("eaten your fill") == std::string::npos, eats) << code;
    }
}

// Left of it stands the hourglass.
TEST_F(GuildGames, CountAMealsSecondsInOnePlace) {
    auto* meal = Townsman::shows(ChiBaoCiLayer::create(*Townsman::shows(BanquetTable::create()), 0));
    const auto seconds = Townsman::partsOf<UINumber>(meal);
    ASSERT_EQ(seconds.size(), 1u);
    // The right edge is kept as the measure, because a number that becomes shorter has to give way
    // on its left side and stay where it is on the right.
    const float end = seconds[0]->worldBox().right();
    meal->update(Meal::seconds - 5);
    EXPECT_EQ(seconds[0]->number(), 5);
    EXPECT_EQ(seconds[0]->worldBox().right(), end);
}

TEST_F(GuildGames, EndAMealOnceHoweverWildTheTaps) {
    auto* table = Townsman::shows(BanquetTable::create());
    auto* meal = Townsman::shows(ChiBaoCiLayer::create(*table, 0));
    std::vector<int> shares;
    auto* listener = Townsman::shows(engine::Node::create());
    engine::notices().observe<int>(listener, "_GAMEOVER", [&](const int& share) { shares.push_back(share); });
    const engine::Ref<engine::Touch> finger(engine::Touch::create(0, {300, 300}));
    // 200 taps are more than the 180 that finish a meal, so the last ones hit a meal that is over.
    // With a frame after every second tap, some arrive within one frame. The end must still be
    // posted once, with 100.
    for (int i = 0; i < 200; ++i) {
        meal->touchEnded(finger);
        if (i % 2) Townsman::frames(1);
    }
    Townsman::frames(60);
    EXPECT_THAT(shares, ElementsAre(100));
}

TEST_F(GuildGames, AskForSoulsThatAreDueOnceInAWhile) {
    auto* view = Townsman::shows(GuildGameViewDungeon::create());
    Townsman::hears(MessageId::MyGangRes, standingIn(0, guildWith(0, 0, 2)));
    ViewGangDungeonRes states;
    states.set_rescode(1);
    for (const int id : {1, 99}) {
        GangDungeonMsgInfo& state = *states.add_arrinfo();
        state.set_dungeonid(id);
        // Ten hours are past the three after which souls return, so the view has a reason to ask
        // again on its own.
        state.set_updatetime(global().getServerTime() - 10 * hour);
        state.set_leftnum(2);
        state.set_chipnum(1000000);
        state.set_resetnum(0);
    }
    Townsman::answer(MessageId::ViewGangDungeonRes, states);
    EXPECT_THAT(textsOn(view), HasSubstr("2 left today"));
    EXPECT_THAT(textsOn(view), HasSubstr("Opens at guild level 3"));
    Townsman::frames(60);
    EXPECT_TRUE(Owner::asked(MessageId::ViewGangDungeonRes));
    // The servers' clock is behind: they know nothing new.
    Townsman::answer(MessageId::ViewGangDungeonRes, states);
    Townsman::frames(60);
    EXPECT_FALSE(Owner::asked(MessageId::ViewGangDungeonRes));
}

TEST_F(GuildGames, ShowWhatTheRulesSayInItsColours) {
    auto* list = Townsman::shows(GuildSubTabPlunderLayer::create(guildWith(0), {}));
    // The function is defined after the layer is created, but before the targets arrive, so it
    // must be looked up when the list is filled. Its tags have to turn into format and must not
    // appear in the text.
    ASSERT_TRUE(
        engine::scripts().runText("function GuildGames_Plunder_PrizeInfo()"
                                  " return '<f c=255,0,0 s=20 />Much <f c=0,255,0 s=20 />gold', 'more' end"));
    GangListRes targets;
    targets.set_rescode(1);
    targets.add_gangs()->set_gangid(8);
    Townsman::answer(MessageId::GangGrabTargets, targets);
    EXPECT_THAT(textsOn(list), HasSubstr("\nMuch gold\n"));
}

TEST_F(GuildGames, ReadTheRulesTablesWhateverTheirKeys) {
    auto* view = Townsman::shows(GuildGameViewDungeon::create());
    ASSERT_TRUE(engine::scripts().runText(
        "GuildGames_Dungeon_Tips = {[3] = 'No more today'} GuildGuard_Intro = {7, first = 'Hail'}"));
    // Of the mixed table only the string is taken: the number 7 is left out, and the key "first"
    // does as well as a place in the list. A table that does not exist gives an empty list.
    EXPECT_THAT(guildRuleTexts("GuildGuard_Intro"), ElementsAre("Hail"));
    EXPECT_THAT(guildRuleTexts("NoSuchTable"), ElementsAre());
    Townsman::hears(MessageId::MyGangRes, standingIn(0, guildWith(0)));
    ViewGangDungeonRes states;
    states.set_rescode(1);
    states.add_arrinfo()->set_dungeonid(1);
    // No fights are left and the resets are used up, so the dungeon offers nothing and shows the
    // tip. Its table has one entry, under key 3 and without 1 and 2 before it.
    states.mutable_arrinfo(0)->set_resetnum(99);
    Townsman::answer(MessageId::ViewGangDungeonRes, states);
    EXPECT_THAT(textsOn(view), HasSubstr("No more today"));
}

// A list that breaks off is begun anew, and not put together from two answers.
TEST(ListInParts, CountsOnceItIsComplete) {
    Townsman player(5);
    ListInParts<int> list;
    using Part = std::vector<int>;
    EXPECT_FALSE(list.take(Part{1, 2}, false));
    EXPECT_THAT(list.all(), ElementsAre());
    list.forgetParts();
    EXPECT_FALSE(list.take(Part{1}, false));
    // A changed disconnectTime means that the connection broke after the part {1}. The list then
    // starts again with {1, 2}, and the end is 1, 2, 3 and not 1, 1, 2, 3.
    global().g_disconnectTime = 7;
    EXPECT_FALSE(list.take(Part{1, 2}, false)) << "asked again by the network itself";
    EXPECT_TRUE(list.take(Part{3}, true));
    EXPECT_THAT(list.all(), ElementsAre(1, 2, 3));
}

// Builds one round in which the attacker is actor 1 and the defender actor 2. A winner of any
// other number, such as 0 or 77, belongs to neither side.
GangGrabReplay roundOf(int attackers, int defenders, int winner) {
    GangGrabReplay round;
    round.set_seed(5);
    round.set_winnerid(winner);
    int actor = 0;
    for (const auto& [side, count] : {std::pair{round.mutable_attkcombat(), attackers},
                                      std::pair{round.mutable_defcombat(), defenders}}) {
        side->set_actorid(++actor);
        side->set_iconid(2 - actor);  // the defender is a guard
        side->set_titlebonus(1);
        for (int i = 0; i < count; ++i) {
            General& general = *side->add_generals();
            general.set_model(i + 1);
            general.set_hp(500);
            general.set_dmg(200);
        }
    }
    return round;
}

TEST_F(GuildGames, ShowALateReportOnWhateverPageTheRaiderIs) {
    Townsman::shows(GuildGameViewPlunder::create());
    Townsman::hears(MessageId::MyGangRes, standingIn(0, guildWith(0)));
    // Holding the scene keeps its address from being used again, so the comparison after the
    // change cannot match a new scene by chance.
    const engine::Ref<engine::Scene> page = engine::director().runningScene();
    GangGrabResAck report;
    report.set_rescode(19);
    Townsman::hears(MessageId::GangGrabResAck, report);
    Townsman::frames(2);
    EXPECT_EQ(engine::director().runningScene(), page);
    report.set_rescode(1);
    Townsman::hears(MessageId::GangGrabResAck, report);
    Townsman::frames(2);
    EXPECT_NE(engine::director().runningScene(), page);
}

TEST_F(GuildGames, PlayFiveRoundsWhateverTheReportHolds) {
    GangGrabResAck report;
    report.set_rescode(1);
    // The report has four rounds for the five that are played: an ordinary one, one without
    // defenders, one with an unknown winner and a model of -3, and one that is empty. The fifth is
    // not in it at all.
    report.set_selfgangname("Red Banner");
    *report.add_arrreplay() = roundOf(2, 2, 1);
    *report.add_arrreplay() = roundOf(2, 0, 0);
    GangGrabReplay broken = roundOf(1, 1, 77);
    broken.mutable_defcombat()->mutable_generals(0)->set_model(-3);
    *report.add_arrreplay() = broken;
    report.add_arrreplay()->set_winnerid(0);

    auto* layer = GuildCombatLayer::create(report);
    engine::Scene* stage = engine::Scene::createWith(layer);
    engine::director().replaceScene(stage);
    Townsman::frames(1);
    EXPECT_THAT(textsOn(layer), HasSubstr("Black Tortoise")) << "guard 2, counted from 0";
    std::vector<int> fights;
    // Waits at most 40 seconds at 30 frames each. A running scene other than the stage is a fight
    // that was laid over it; its round is noted, and after ten frames it is taken off by hand, so
    // that no fight has to be played to its end.
    for (int frame = 0; frame < 40 * 30 && layer->step() != GuildCombatLayer::result; ++frame) {
        Townsman::frames(1);
        if (engine::director().runningScene() == stage) continue;
        fights.push_back(layer->round());
        Townsman::frames(10);
        engine::director().popScene();
    }
    EXPECT_EQ(layer->step(), GuildCombatLayer::result);
    EXPECT_EQ(layer->round(), GuildCombatLayer::rounds);
    // Only rounds 0 and 2 have generals on both sides. The others are decided without a fight, and
    // the damaged round 2 is still shown.
    EXPECT_THAT(fights, ElementsAre(0, 2));
    EXPECT_THAT(textsOn(layer), HasSubstr("Coins +"));
    EXPECT_THAT(textsOn(layer), HasSubstr("The foray is over")) << "two rounds to two";
}

}  // namespace
