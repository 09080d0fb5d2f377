/*
 * Tries the events of the town: the school with its daily trials, the raids on the world boss and
 * the duels. A test opens a screen, hands it server messages through Townsman::hears and reads the
 * texts on it, the queue of requests or the number of battles entered. Time is the engine clock
 * plus a global difference, so tests jump ahead by changing the difference and then run a second
 * of frames to let the screen notice. Many cases turn on whether an answer was asked for.
 */
#include <gmock/gmock.h>

#include "Classes/UI/components/list_view.h"
#include "Classes/UI/events/boss_prizes.h"
#include "Classes/UI/events/ji_neng_fu_ben_layer.h"
#include "Classes/UI/events/qx_arena_rtpk_exchange_layer.h"
#include "Classes/UI/events/qx_arena_rtpk_layer.h"
#include "Classes/UI/events/qx_world_boss_layer.h"
#include "Classes/UI/mainlayer/main_layer.h"
#include "Classes/app/screens.h"
#include "Classes/config/json_config.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/server_list.h"
#include "Classes/net/net_recv_schedule.h"
#include "Classes/net/qx_net.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "engine/app/seen.h"
#include "engine/base/clock.h"
#include "tests/town/player.h"

namespace {

using testing::AnyOf;
using testing::ElementsAreArray;
using testing::HasSubstr;
using testing::Not;

class Events : public testing::Test {
  protected:
    Events() : player(45) {
        addScreens();
        models().getChapters()->initWorldBoss();
        // A full hour, at which the raid of boss 0 has 50 minutes left; the countdowns below rest
        // on this.
        setTime(20000 * day + hour);
        // Entering battle only counts here, so a test can see that it happened once and not twice.
        engine::addScreen(screens::battle, [this](const auto&) { ++battles; });
    }
    // Stores the distance from the engine clock, not the time itself, so the server time runs on
    // with the clock from the given moment.
    static void setTime(int now) { global().g_timeDiff = now - static_cast<int>(engine::clock().seconds()); }
    // One frame more than the 30 of a second, so that something done once a second has its turn.
    static void second() { Townsman::frames(31); }

    // Gives the state of the boss as a server would. A last fight at 0 lies so far back that no
    // rest is due.
    static void tellBoss(int hp, int lastFight = 0) {
        WorldBossInitAck state;
        state.set_rescode(1);
        state.set_ninstanceid(1);
        state.set_ncurhp(hp);
        state.set_nmaxhp(1000);
        state.set_nlastatttime(lastFight);
        Townsman::hears(MessageId::WorldBossInitAck, state);
    }
    // Permission to fight. The pass id is what makes it one: tests clear it to get the answer of
    // the same type that lets nobody into battle.
    static AttWorldBossAck leave() {
        AttWorldBossAck answer;
        answer.set_rescode(1);
        answer.set_ninstanceid(1);
        answer.set_npassid(7);
        answer.set_ncurhp(900);
        return answer;
    }

    Townsman player;
    int battles = 0;
};

TEST_F(Events, TheSchoolOpensOneTrialEachWorkingDay) {
    // Days count from Sunday as 0. On both days of the weekend all five trials are open, in plain
    // order. On the others one is open, and the order is turned to bring it to the front: day 3
    // opens trial 2 and lists 2, 3, 4, 0, 1.
    const struct {
        int weekday;
        std::array<int, 5> order;
        std::vector<int> open;
    } days[] = {{0, {0, 1, 2, 3, 4}, {0, 1, 2, 3, 4}},
                {1, {0, 1, 2, 3, 4}, {0}},
                {2, {1, 2, 3, 4, 0}, {1}},
                {3, {2, 3, 4, 0, 1}, {2}},
                {4, {3, 4, 0, 1, 2}, {3}},
                {5, {4, 0, 1, 2, 3}, {4}},
                {6, {0, 1, 2, 3, 4}, {0, 1, 2, 3, 4}}};
    for (const auto& [weekday, order, open] : days) {
        EXPECT_THAT(JiNengFuBenLayer::orderOn(weekday), ElementsAreArray(order)) << weekday;
        std::vector<int> found;
        // Asks the stages themselves, 401 to 405, so the order on the screen and the opening days
        // in the data can't drift apart.
        for (int trial = 0; trial < JiNengFuBenLayer::dungeons; ++trial)
            if (Townsman::stage(401 + trial).isOpen4Week(weekday)) found.push_back(trial);
        EXPECT_EQ(found, open) << weekday;
    }
}

TEST_F(Events, TheBossCanBeFoughtWhileHisRaidIsOnAndHeStands) {
    const auto* raid = Townsman::shows(QXWorldBossLayer::create(0));
    // A second may pass between setting the time and drawing the text, so 49:59 and a little less
    // will do too.
    EXPECT_THAT(textsOn(raid), AnyOf(HasSubstr("00:50:00"), HasSubstr("00:49:5")));
    EXPECT_FALSE(raid->canAttack()) << "nothing is known of him yet";
    tellBoss(600);
    EXPECT_TRUE(raid->canAttack());
    EXPECT_THAT(textsOn(raid), HasSubstr("600 / 1000"));
    tellBoss(0);
    EXPECT_THAT(textsOn(raid), HasSubstr(gameText("WORLDBOSS_BOSSHASDEAD")));
    tellBoss(600);
    // 51 minutes go past the 50 that were left. With 11 more it is 62 minutes after the start, and
    // the next raid is on.
    global().g_timeDiff += 51 * 60;
    second();
    EXPECT_FALSE(raid->canAttack()) << "the raid is over";
    EXPECT_THAT(textsOn(raid), HasSubstr(gameText("WORLDBOSS_TIMEBEGIN")));
    global().g_timeDiff += 11 * 60;
    second();
    // The new raid needs its own news of the boss before he can be attacked.
    tellBoss(1000);
    EXPECT_TRUE(raid->canAttack()) << "the next one has begun";
}

TEST_F(Events, TheTownCallsNobodyToARaidThatHeHasSeen) {
    MainLayer::m_bnanman = true;
    // Only the raid that the flag is about takes the call back; opening that of boss 1 leaves it
    // standing.
    Townsman::shows(QXWorldBossLayer::create(1));
    EXPECT_TRUE(MainLayer::m_bnanman) << "another boss";
    Townsman::shows(QXWorldBossLayer::create(0));
    EXPECT_FALSE(MainLayer::m_bnanman);
}

TEST_F(Events, LeaveToFightTheBossLeadsIntoBattleOnceAndOnlyWhoAsked) {
    auto* raid = Townsman::shows(QXWorldBossLayer::create(0));
    tellBoss(900);
    // Nobody has asked yet, so this permission is ignored.
    Townsman::hears(MessageId::AttWorldBossAck, leave());
    EXPECT_EQ(battles, 0) << "an answer from before the screen was opened";
    raid->fight();
    Townsman::hears(MessageId::AttWorldBossAck, leave());
    // The first answer used up the request, so the second finds nobody waiting and opens no second
    // battle.
    Townsman::hears(MessageId::AttWorldBossAck, leave());
    EXPECT_EQ(battles, 1);
    EXPECT_EQ(global().getWorldBossCurHP(), 900);
    EXPECT_EQ(global().getStagePassID(), 7);
}

TEST_F(Events, ABossOfWhomNothingIsKnownIsAskedForAgain) {
    auto* raid = Townsman::shows(QXWorldBossLayer::create(0));
    Townsman::told();
    // Opening the screen has asked for things already. With the queue emptied, what it holds below
    // was put there by fight().
    QXNet::instance()->schedule().clearSend();
    // Without news of the boss, fight() asks for his state instead of asking to attack him.
    raid->fight();
    EXPECT_EQ(Townsman::told(), "") << "he is not beaten";
    EXPECT_TRUE(QXNet::instance()->schedule().holds(MessageId::WorldBossInitReq));
    EXPECT_FALSE(QXNet::instance()->schedule().holds(MessageId::AttWorldBossReq));
}

TEST_F(Events, NewsOfTheBossHoldsNobodyUp) {
    Townsman::shows(QXWorldBossLayer::create(0));
    tellBoss(900);
    QXNet::instance()->schedule().clearSend();
    // Clears the sign that the player is waiting, so that only the requests of the next minute
    // could set it again.
    QXNet::instance()->clearWaitMsg();
    // The screen asks for news by itself within these sixty seconds, and must do so without making
    // the player wait for the answer.
    for (int i = 0; i < 60; ++i) second();
    EXPECT_TRUE(QXNet::instance()->schedule().holds(MessageId::WorldBossInitReq));
    EXPECT_FALSE(QXNet::instance()->getWaitTheMsg());
}

// Only one who names the other boss tells nothing about this one.
TEST_F(Events, TheBossIsKnownWhateverCodeComesWithHim) {
    const struct {
        int code, instance;
        bool known;
    } cases[] = {{1, 1, true}, {0, 1, true}, {12, 1, true}, {1, 0, true}, {1, 2, false}};
    // A new screen for each row, as news from the row before would otherwise pass for this one. An
    // instance of 0 still counts as this boss; only the 2 names another.
    for (const auto& [code, instance, known] : cases) {
        const auto* raid = Townsman::shows(QXWorldBossLayer::create(0));
        WorldBossInitAck state;
        state.set_rescode(code);
        state.set_ninstanceid(instance);
        // The greatest strength is left out of the message. The screen must not take the current
        // 600 for it.
        state.set_ncurhp(600);
        Townsman::hears(MessageId::WorldBossInitAck, state);
        EXPECT_EQ(raid->canAttack(), known) << code << " of " << instance;
        EXPECT_THAT(textsOn(raid), Not(HasSubstr("600 / 600"))) << "his card knows how strong he was";
    }
}

TEST_F(Events, PrizesAreShownOnceToWhoAsked) {
    auto* raid = Townsman::shows(QXWorldBossLayer::create(0));
    WorldBossPrizeResultAck prizes;
    prizes.set_rescode(1);
    // Delivers the same answer on every call and then counts the prize panels on the screen. The
    // second call after openMyPrize therefore shows that a repeated answer adds no panel.
    const auto panels = [&] {
        Townsman::hears(MessageId::WorldBossPrizeResultAck, prizes);
        const auto& children = raid->children();
        return std::count_if(children.begin(), children.end(), [](const auto& child) {
            return dynamic_cast<QXWBMyBonusLayer*>(child.get()) != nullptr;
        });
    };
    EXPECT_EQ(panels(), 0) << "an answer from before the screen was opened";
    raid->openMyPrize();
    EXPECT_EQ(panels(), 1);
    EXPECT_EQ(panels(), 1);
}

TEST_F(Events, FullForceDoublesTheNextFight) {
    auto* raid = Townsman::shows(QXWorldBossLayer::create(0));
    tellBoss(900);
    AttWorldBossAck bought = leave();
    // Without a pass id, and with no fight asked for, the answer means that full force was bought.
    // It leads into no battle but doubles attack and health in the next one.
    bought.clear_npassid();
    Townsman::hears(MessageId::AttWorldBossAck, bought);
    EXPECT_EQ(battles, 0);
    raid->fight();
    Townsman::hears(MessageId::AttWorldBossAck, leave());
    EXPECT_EQ(battles, 1);
    EXPECT_EQ(global().players[OWNER_PLAYER].getAtkBuff(), 2);
    EXPECT_EQ(global().players[OWNER_PLAYER].getHPBuff(), 2);
}

TEST_F(Events, FullForceIsNotSaidToBeBoughtByWhoWantedToFight) {
    auto* raid = Townsman::shows(QXWorldBossLayer::create(0));
    tellBoss(900);
    raid->fight();
    // The same answer, but to a player who asked to fight. It must not pass for a purchase, so the
    // battle that follows has the plain factor of 1.
    AttWorldBossAck nothing = leave();
    nothing.clear_npassid();
    Townsman::hears(MessageId::AttWorldBossAck, nothing);
    raid->fight();
    Townsman::hears(MessageId::AttWorldBossAck, leave());
    EXPECT_EQ(global().players[OWNER_PLAYER].getAtkBuff(), 1);
}

TEST_F(Events, TroopsRestBetweenTwoFightsWithTheBoss) {
    const auto* raid = Townsman::shows(QXWorldBossLayer::create(0));
    // The last fight is put at this very moment, so the rest has just begun; 61 seconds later it
    // is over.
    tellBoss(900, global().getServerTime());
    EXPECT_THAT(textsOn(raid), HasSubstr(gameText("WORLDBOSS_REST")));
    global().g_timeDiff += 61;
    second();
    EXPECT_THAT(textsOn(raid), Not(HasSubstr(gameText("WORLDBOSS_REST"))));
}

TEST_F(Events, TheRankingTakesWhateverPartComes) {
    const auto* raid = Townsman::shows(QXWorldBossLayer::create(0));
    // Sends a part of the ranking: the names take the places from first on, one after another, and
    // the list may be empty.
    const auto tell = [](int first, std::vector<std::string> names, int code = success) {
        WorldBossRankAck list;
        list.set_rescode(code);
        list.set_ninstanceid(1);
        for (const std::string& name : names) {
            WorldBossRankInfo& player = *list.add_arrrankinfo();
            player.set_nrank(first++);
            player.set_szactorname(name);
        }
        Townsman::hears(MessageId::WorldBossRankAck, list);
    };
    const auto saysNobody = [] { return engine::findText(engine::seenNodes(), "Nobody has") != nullptr; };
    // An empty list with a refusal says nothing about the ranking, so the screen must not claim
    // that it is empty.
    tell(0, {}, refused);
    EXPECT_FALSE(saysNobody());
    tell(0, {"Ant", "Bee", "Cat"});
    // A part replaces the list from its first place on. Dog takes place 1 from Bee, Cat behind him
    // goes as well, and Ant at place 0 stays.
    tell(1, {"Dog"}, refused);  // places count whatever the code
    tell(0, {}, refused);
    const std::string texts = textsOn(raid);
    EXPECT_THAT(texts,
                AllOf(HasSubstr("Ant"), HasSubstr("Dog"), Not(HasSubstr("Bee")), Not(HasSubstr("Cat"))));
    // The same empty list with success does count: it clears the ranking, where the refused one
    // just before changed nothing.
    tell(0, {});
    EXPECT_THAT(textsOn(raid), Not(HasSubstr("Ant"))) << "a new raid";
    EXPECT_TRUE(saysNobody());
}

TEST_F(Events, ADuelIsOfferedWhenTheRestIsOver) {
    const auto* duels = Townsman::shows(QXArenaRTPKLayer::create());
    PlayerPseudoInstantPVPData data;
    // 75 seconds are shown as 01:15. Once they have passed, the countdown must be gone and not
    // stand at zero.
    data.set_pvpcd(75);
    data.set_seasonstarttime(1451260800);  // 28 December 2015
    data.set_seasonendtime(1451779200);    // 3 January 2016
    Townsman::hears(MessageId::PlayerPseudoInstantPVPData, data);
    EXPECT_THAT(textsOn(duels), AllOf(HasSubstr("01:15"), HasSubstr("2015/12/28 ~ 2016/1/3")));
    global().g_timeDiff += 75;
    second();
    EXPECT_THAT(textsOn(duels), Not(HasSubstr("00:0")));
}

TEST_F(Events, DuelsAreToldInColoursAndNamesAsTheyAre) {
    auto* duels = Townsman::shows(QXArenaRTPKLayer::create());
    PseudoInstantPVPLogList list;
    // Scores run from 1 to 20, so the text of a row tells which duel it shows.
    for (int i = 0; i < 20; ++i) {
        PseudoInstantPVPLogItem& duel = *list.add_logs();
        // The name looks like markup for colours. It has to appear letter for letter, though the
        // line around it is coloured by such markup.
        duel.set_actorname("<f c=red />Ant");
        duel.set_targetactorname("Bee");
        duel.set_offsetscore(i + 1);
        duel.set_result(1);
    }
    Townsman::hears(MessageId::PseudoInstantPVPLogList, list);
    EXPECT_THAT(textsOn(duels), HasSubstr("<f c=red />Ant defeated Bee (+1)"));
    ListView* log = Townsman::partsOf<ListView>(duels).front();
    // Rows count from 0, so 19 is the last duel, the one with 20 points. The frame after it lets
    // the list fill in the rows that have come into view.
    log->scrollTo(19);
    Townsman::frames(1);
    EXPECT_THAT(textsOn(duels), HasSubstr("Bee (+20)"));
}

}  // namespace
