// Missions, letters, notices and gifts, as a returning player finds them.

#include <gmock/gmock.h>
#include <json/json.h>

#include "Classes/UI/components/qx_button.h"
#include "Classes/UI/components/qx_markup_text_box.h"
#include "Classes/UI/components/qx_text_fields.h"
#include "Classes/UI/effects/gains.h"
#include "Classes/UI/friends/friend_view.h"
#include "Classes/UI/guild_games/dungeon_view.h"
#include "Classes/UI/guild_games/plunder_partners.h"
#include "Classes/UI/ladder/qx_arena_ladder_layer.h"
#include "Classes/UI/mail/mail_editor.h"
#include "Classes/UI/mail/mail_panel.h"
#include "Classes/UI/mainlayer/online_rewards.h"
#include "Classes/UI/mission/daily_mission_panel.h"
#include "Classes/UI/mission/mission_panel.h"
#include "Classes/UI/mission/mission_ways.h"
#include "Classes/UI/notices/broadcast_layer.h"
#include "Classes/app/screens.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/limit_model.h"
#include "Classes/model/mail_mgr.h"
#include "Classes/proto/ActivityPart.pb.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/Message.pb.h"
#include "Classes/proto/TaskPart.pb.h"
#include "Classes/proto/mail.pb.h"
#include "engine/app/seen.h"
#include "tests/support/forbidden_words.h"
#include "tests/town/player.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

MissionMgr& missions() { return *models().getMissionMgr(); }

// Missions 1 to 11 lead to the screen of that number, 21 to 23 to stages, 30 nowhere.
Json::Value missionTable() {
    // The type goes by the parity of the number: odd missions are MISSION_MAIN, even ones
    // MISSION_BRANCH. The MissionList tests count on this for the order of the rows, so giving a
    // mission another number can also move it in that list.
    Json::Value table(Json::arrayValue);
    const auto add = [&table](int id, const std::string& turn) {
        Json::Value row;
        row["id"] = id;
        row["type"] = id % 2 ? MISSION_MAIN : MISSION_BRANCH;
        row["turn"] = turn;
        table.append(row);
    };
    // The turn string holds the goal. A leading 2 is followed by the number of a screen, a leading
    // 1 by two numbers for a stage: mission 22 has "{1,12,2}" and is expected to reach
    // QXWorldScene with 12 and 2 as its last arguments.
    for (int number = 1; number <= 11; ++number) add(number, "{2," + std::to_string(number) + "}");
    add(21, "{1,1,0}");
    add(22, "{1,12,2}");
    add(23, "{1,14,0}");
    // An empty turn is a mission without a goal. It has a row, unlike mission 99 further down, and
    // must open nothing from either page.
    add(30, "");
    return table;
}

// Puts recorders in place of ten screens, so that a test can read as one string which screen a
// mission opened and with which arguments.
class MissionWays : public testing::Test {
  protected:
    MissionWays() : player(5) {
        // The ordinary screens are registered first and the recorders after them, because a
        // recorder has to replace the ordinary screen of the same name.
        addScreens();
        missions().init(missionTable());
        // These wins draw the line between the stages: from the list, mission 22 gets to stage 12,
        // while mission 23 with stage 14 opens nothing.
        Townsman::wins(11);
        for (const char* name :
             {"QXArenaScene", "FriendScene", "QXWorldScene", "BsStrengScene", "WjwScene", "LuaScene",
              "GemScene", "QXCardChooseLayer", "QXSkillLayer", "QXWorldBossScene"})
            engine::addScreen(name, [this, name](const engine::ScreenArguments& arguments) {
                opened_ = name;
                // The arguments follow the name in their order, each after a blank. Four integers
                // 0, 2, 12 and 2 for QXWorldScene give "QXWorldScene 0 2 12 2".
                for (const auto& argument : arguments) opened_ += ' ' + std::to_string(argument.integer());
            });
    }
    // The recorders hold a pointer to this fixture and would outlive it in the engine, so the
    // ordinary screens are registered once more before it goes.
    ~MissionWays() override { addScreens(); }

    // Clears the record before it asks, so an empty result means that this very call opened none
    // of the recorded screens, and not that an older entry was left over.
    std::string opened(int mission, MissionPage from) {
        opened_.clear();
        goToMission(mission, from);
        return opened_;
    }
    // Opens or closes the features together. Tests call it before the first mission is tried, so
    // that the outcome does not hang on what the player may already use.
    static void setFeatures(bool open) {
        for (const int feature : {1, 4, 5, 6, 12, 19, 20})
            models().getLimitModelMgr()->getLimitModel(feature)->setOpen(open);
    }

    Townsman player;

  private:
    std::string opened_;
};

TEST_F(MissionWays, LeadWhereTheyName) {
    // The two pages differ in places. Mission 10 opens its screen only from the page of today, and
    // missions 21 to 23 lead from there to the same "QXWorldScene 0 0", even 23, whose stage the
    // list does not open. Mission 99 has no row in the table at all.
    constexpr struct {
        int mission;
        const char *list, *today;
    } cases[] = {{1, "QXArenaScene 0", "QXArenaScene 0"},
                 {2, "FriendScene 0", "FriendScene 0"},
                 {3, "QXWorldScene 0", "QXWorldScene 0"},
                 {4, "BsStrengScene 0", "BsStrengScene 0"},
                 {5, "WjwScene 0", "WjwScene 0"},
                 {6, "LuaScene 1", "LuaScene 1"},
                 {7, "GemScene 0", "GemScene 0"},
                 {8, "QXCardChooseLayer 0", "QXCardChooseLayer 0"},
                 {9, "QXSkillLayer 0", "QXSkillLayer 0"},
                 {10, "", "QXWorldBossScene 0"},
                 {11, "", ""},
                 {21, "QXWorldScene 0 1", "QXWorldScene 0 0"},
                 {22, "QXWorldScene 0 2 12 2", "QXWorldScene 0 0"},
                 {23, "", "QXWorldScene 0 0"},
                 {30, "", ""},
                 {99, "", ""}};
    // With the features open, an empty string in the table can only come from the mission and the
    // page, not from a closed feature.
    setFeatures(true);
    for (const auto& each : cases) {
        EXPECT_EQ(opened(each.mission, MissionPage::list), each.list) << each.mission;
        EXPECT_EQ(opened(each.mission, MissionPage::today), each.today) << each.mission;
    }
}

TEST_F(MissionWays, StopAtClosedFeatures) {
    setFeatures(false);
    constexpr struct {
        int mission;
        bool open, listTells;
    } cases[] = {{1, false, false}, {2, false, false}, {4, false, false},
                 {5, false, false}, {7, false, false}, {9, false, true}};
    // The page of today has to tell the player why nothing opens in each of these cases, the list
    // only for mission 9. The told texts are read after each page separately, so that a message
    // from one is not credited to the other.
    for (const auto& each : cases) {
        EXPECT_EQ(opened(each.mission, MissionPage::list), "") << each.mission;
        EXPECT_EQ(!Townsman::told().empty(), each.listTells) << each.mission;
        EXPECT_EQ(opened(each.mission, MissionPage::today), "") << each.mission;
        EXPECT_NE(Townsman::told(), "") << each.mission;
    }
}

TEST(MissionList, ShowsWhatIsDoneFirstAndChangesOnlyByTheServersWord) {
    Townsman player(5);
    missions().init(missionTable());
    for (const int id : {1, 2, 3, 4}) missions().onUpdateMissionStatus(id, MISSION_RUNNING);
    missions().onUpdateMissionStatus(4, MISSION_COMPLETE);
    QXMissionPanel* panel = Townsman::shows(QXMissionPanel::create());
    const auto ids = [panel] {
        std::vector<int> ids;
        for (const MissionInstance& mission : panel->missions()) ids.push_back(mission.id);
        return ids;
    };
    // Mission 4 leads because it is complete. Of the running ones, 1 and 3 are main missions and
    // stand before 2, which is a branch mission.
    EXPECT_THAT(ids(), ElementsAre(4, 1, 3, 2));
    QXMissionRewardDlg::showRewardDlg(4);
    ActorFinishTaskAck claimed;
    // A code of 1 grants the claim, and yet the row has to stay: the list follows the state in the
    // mission manager, which this answer leaves as it was.
    claimed.set_rescode(1);
    claimed.set_ntaskid(4);
    Townsman::hears(MessageId::ActorFinishTaskAck, claimed);
    EXPECT_THAT(ids(), ElementsAre(4, 1, 3, 2));
    // The manager forgets the mission first and the message comes second, so that the open panel
    // finds the new state when it hears of the change.
    missions().onDeleteMission(4);
    Townsman::hears(MessageId::ActorTaskDeleteAck, ActorTaskDeleteAck());
    EXPECT_THAT(ids(), ElementsAre(1, 3, 2));
}

// The servers' lists of tasks say what came of a claim, also when its answer was lost.
TEST(MissionList, IsDoneWithAClaimOnceItsMissionHasGone) {
    Townsman player(5);
    missions().init(missionTable());
    missions().onUpdateMissionStatus(4, MISSION_COMPLETE);
    Townsman::shows(QXMissionPanel::create());
    engine::Node* scene = engine::director().runningScene();
    // Looks the dialogs up afresh at each call. A pointer kept from before the claim could not be
    // asked whether its dialog is still there.
    const auto dialogs = [=] { return Townsman::partsOf<QXMissionRewardDlg>(scene); };
    QXMissionRewardDlg::showRewardDlg(4);
    Townsman::frames(1);
    ASSERT_EQ(dialogs().size(), 1u);
    // The tap lands on the button that sends the claim, as the single request on the next line
    // shows. If the layout of the dialog changes, this point has to move with it.
    player.tap({512, 271});
    EXPECT_EQ(Townsman::sent(MessageId::ActorFinishTaskReq), 1u);
    missions().onDeleteMission(4);
    // No ActorFinishTaskAck arrives in this test. The dialog would wait for good if it closed only
    // on that answer, so the removal of its mission must be enough.
    Townsman::hears(MessageId::ActorTaskDeleteAck, ActorTaskDeleteAck());
    EXPECT_TRUE(dialogs().empty());
}

// Prepares two daily missions that ask for three wins each, and the two properties from which the
// panel takes the points and the chests already claimed. The panel itself is created by each test,
// after it has set the state that it wants to start from.
class Today : public testing::Test {
  protected:
    Today() : player(5) {
        Json::Value table(Json::arrayValue);
        for (int id = 1; id <= 2; ++id) {
            Json::Value row;
            row["id"] = id;
            row["type"] = MISSION_DAILY;
            row["name"] = "Win";
            // This is where the "3/3" of a finished mission comes from in the test of midnight.
            row["challenge_win_times"] = 3;
            table.append(row);
            missions().onAddNewMission(id);
        }
        missions().init(table);
        for (int id = 1; id <= 2; ++id) missions().onUpdateMissionStatus(id, MISSION_RUNNING);
        for (const int id : {ACTOR_PROP_ACTIVE_POINTS, ACTOR_PROP_ACTIVE_BONUS})
            ModelMgr::instance()->getUserInfo()->add_proparr()->set_npropid(id);
    }
    // Sets both properties and then lets the panel hear an empty update, so the panel must take
    // the values from the user's data and not from the message. The argument claimed is a set of
    // bits: 0b10 stands for the chest with number 1.
    void has(int points, int claimed) {
        Townsman::has(ACTOR_PROP_ACTIVE_POINTS, points);
        Townsman::has(ACTOR_PROP_ACTIVE_BONUS, claimed);
        Townsman::hears(MessageId::ObjectPropUpdate, ObjectPropUpdate());
        Townsman::frames(1);
    }
    // Below the bar. The chests on it only tell what is in them.
    std::vector<engine::Vec2> claims() const {
        // Heights grow upwards, so a button whose centre lies under 110 is one that claims. The
        // chests are buttons too and would be counted without this limit.
        constexpr float bar = 110;
        std::vector<engine::Vec2> points;
        for (const QXButton* button : Townsman::partsOf<QXButton>(panel))
            if (const engine::Vec2 at = button->worldBox().centre(); at.y < bar) points.push_back(at);
        return points;
    }
    // Plays the servers' answer for chest 1. The wait for the request is ended first, and the
    // texts that the answer brought up are read and dropped at the end, so that they do not turn
    // up in later checks.
    static void answer(int code) {
        ActivePointBonusAck answer;
        answer.set_rescode(code);
        answer.set_lid(1);
        QXNet::instance()->clearWaitMsg();
        Townsman::hears(MessageId::ActivePointBonusAck, answer);
        Townsman::frames(2);
        Townsman::told();
    }

    Townsman player;
    QXDailyMissionPanel* panel = nullptr;
};

TEST_F(Today, OpensEachChestOnceThatThePointsReach) {
    panel = Townsman::shows(QXDailyMissionPanel::create());
    has(9, 0);
    EXPECT_EQ(claims().size(), 0u);
    has(25, 0);
    ASSERT_EQ(claims().size(), 1u) << "the others are out of reach";
    // The second tap comes while the first request is unanswered and must not send another, or the
    // chest would be claimed twice.
    for (int finger = 0; finger < 2; ++finger) player.tap(claims().front());
    EXPECT_EQ(Townsman::sent(MessageId::ActivePointBonusReq), 1u);
    // A refusal must leave the button in place, so that the player can try again.
    answer(19);
    EXPECT_EQ(claims().size(), 1u);
    // Uses the helper of Townsman and not that of the fixture, which would send a property update
    // as well. The answer alone has to make the panel read the new bits and take the button away.
    Townsman::has(ACTOR_PROP_ACTIVE_BONUS, 0b10);
    answer(1);
    EXPECT_EQ(claims().size(), 0u);
}

TEST_F(Today, BeginsAnewAtMidnight) {
    missions().onUpdateMissionStatus(1, MISSION_FINISHED);
    panel = Townsman::shows(QXDailyMissionPanel::create());
    EXPECT_THAT(textsOn(panel), HasSubstr("3/3"));
    // A new day shows itself as a finished mission that is running again. The message has no
    // content, so the open panel has to look into the mission manager.
    missions().onUpdateMissionStatus(1, MISSION_RUNNING);
    Townsman::hears(MessageId::ActorUpdateTaskAck, ActorUpdateTaskAck());
    Townsman::frames(1);
    EXPECT_THAT(textsOn(panel), Not(HasSubstr("3/3")));
}

TEST(DailyMissions, FillTheBarUpToTheLastChestReached) {
    // Between two chests the bar can stand still: 10 and 25 points both give 17 percent, 50 and 90
    // both give 83. Reaching a chest makes it jump, as from 9 percent at 9 points to 17 at 10.
    const std::pair<int, int> cases[] = {{0, 0},   {9, 9},   {10, 17}, {25, 17},
                                         {30, 38}, {49, 60}, {50, 83}, {90, 83}};
    for (const auto& [points, percent] : cases)
        EXPECT_EQ(QXDailyMissionPanel::filled(points), percent) << points;
}

TEST(OnlineGifts, ShowTheNextOneBesideItsNeighbour) {
    // A gift that is not yet due stands second, after the one before it: next 2 gives first 1.
    // Once due it moves to the front, and next 2 gives 2. The ends are held: 1 has nothing before
    // it, and 6 stays behind 5 even when due. A next of 0 also shows 5 first.
    constexpr struct {
        int next;
        bool due;
        int first;
    } cases[] = {{1, false, 1}, {1, true, 1}, {2, false, 1}, {2, true, 2}, {5, true, 5},
                 {6, false, 5}, {6, true, 5}, {0, false, 5}, {0, true, 5}};
    for (const auto& each : cases)
        EXPECT_EQ(OnlineRewards::firstShown(each.next, each.due), each.first) << each.next << each.due;
}

TEST(OnlineGifts, BeginAnewAtMidnightAndEndAfterTheThirdDay) {
    constexpr int day = 86400, activity = 110;
    Townsman player(5);
    // The reference stays good while other properties are added, since protobuf keeps the messages
    // of a repeated field in place. The loop below relies on it.
    SinglePropInfo& registered = *models().getUserInfo()->add_proparr();
    registered.set_npropid(ACTOR_PROP_REGISTERED);
    registered.set_npropvalue(global().getServerTime());
    Townsman::shows(OnlineRewards::create());
    const auto windows = [] {
        return Townsman::partsOf<OnlineRewards>(engine::director().runningScene()).size();
    };
    ActorActivityDataAck data;
    data.set_rescode(1);
    data.set_nactivityid(activity);
    data.set_nactivitydata(5);
    data.set_nprizeflag(0b110);
    // Each pass is one day. The window asks for the activity, gets its answer and stays open for
    // days 0, 1 and 2. After the third pass the registration lies three days back and the window
    // has to be gone.
    for (int passed = 0; passed < 3; ++passed) {
        EXPECT_TRUE(Owner::asked(MessageId::ActorActivityDataAck)) << passed;
        Owner::answer(MessageId::ActorActivityDataAck, data);
        Townsman::frames(45);
        EXPECT_EQ(windows(), 1u);
        // The day passes by moving the registration back, since the servers' clock is not in the
        // test's hands. The window has to notice by itself: no message tells it.
        registered.set_npropvalue(registered.npropvalue() - day);
        Townsman::frames(45);
    }
    EXPECT_EQ(windows(), 0u);
}

TEST(NewDay, ReachesWhateverIsOpen) {
    Townsman player(45);
    const struct {
        // Each create() returns its own type, so the lambdas name engine::Layer* as their result.
        // They capture nothing and therefore fit into a plain function pointer.
        engine::Layer* (*create)();
        MessageId question;
    } cases[] = {
        {[]() -> engine::Layer* { return QXArenaLadderLayer::create(); }, MessageId::AskLadderCount},
        {[]() -> engine::Layer* { return GuildGameViewDungeon::create(); }, MessageId::ViewGangDungeonReq},
        {[]() -> engine::Layer* { return GuildPlunderParterSelectLayer::create({}); },
         MessageId::GangResGrabQueryStateReq},
        {[]() -> engine::Layer* { return FriendView::create(); }, MessageId::FriendListReq}};
    for (const auto& [create, question] : cases) {
        engine::Layer* screen = Townsman::shows(create());
        // A screen may send its question as soon as it is created. Clearing the queue leaves only
        // what the reset causes, and the count of 1 then also proves that it is not asked twice.
        QXNet::instance()->schedule().clearSend();
        Owner::answer(MessageId::HeroInstanceResetAck, HeroInstanceResetAck());
        EXPECT_EQ(Townsman::sent(question), 1u) << describe(question);
        // Without this the earlier screens would hear the next reset too, and would send their
        // questions again.
        screen->removeFromParent();
    }
}

// Fills the mailbox with five letters before the panel is made: 1 with an item, 3 with cash and 4
// with general points; 2 and 5 are empty. Only letter 3 comes from a player and lies in the other
// tab. The tests name the letters by these numbers.
class Mailbox : public testing::Test {
  protected:
    enum Kind { fromSystem, fromPlayer };
    Mailbox() : player(5) {
        GetMailRes list;
        list.set_rescode(1);
        const auto add = [&list](Kind kind) {
            Mail& mail = *list.add_mail();
            // Read after add_mail(), so the numbers begin at 1. The tick falls as the number
            // rises, which makes letter 1 the newest.
            const int id = list.mail_size();
            mail.set_id(id);
            mail.set_tick(1000 - id);
            mail.set_type(kind);
            mail.set_state(MAIL_NEW);
            return &mail;
        };
        add(fromSystem)->add_otheritems()->set_itemmodelid(3001);
        add(fromSystem);
        add(fromPlayer)->set_cash(5);
        add(fromSystem)->set_cardpoint(7);
        add(fromSystem);
        mailbox().onGetMailRes(list);
        panel = Townsman::shows(QXMailPanle::create());
    }
    static MailMgr& mailbox() { return *models().getMailMgr(); }
    // The body is taken by value, so the code is set on a copy and the caller's message stays as
    // it was.
    template <class Answer>
    static void answer(MessageId id, Answer body, int code) {
        body.set_rescode(code);
        Owner::answer(id, body);
    }
    // The state says MAIL_TAKEN even when the code is a refusal, so a test can see that the code
    // decides and not the state.
    static void claimed(int mail, int code) {
        UpdateMailStateRes body;
        body.set_id(mail);
        body.set_state(MAIL_TAKEN);
        answer(MessageId::UpdateMailStateRes, body, code);
    }
    static void deleted(int mail, int code) {
        DeleteMailRes body;
        body.set_mailid(mail);
        answer(MessageId::DeleteMailRes, body, code);
    }
    static size_t claims() { return Townsman::sent(MessageId::UpdateMailState); }
    static size_t deletions() { return Townsman::sent(MessageId::DeleteMail); }

    Townsman player;
    QXMailPanle* panel;
};

TEST_F(Mailbox, GivesAllGoodsOfBothTabsOneRequestAfterTheOther) {
    panel->claimAll();
    EXPECT_EQ(claims(), 1u);
    // The second request goes out only after the first is answered. Letter 2 is passed over,
    // having no goods, and letter 3 is next although it lies in the other tab.
    claimed(1, 1);
    EXPECT_EQ(claims(), 2u);
    claimed(3, 1);
    EXPECT_EQ(claims(), 2u) << "general points wait for a claim of their own";
    panel->claimAll();
    EXPECT_EQ(claims(), 2u);
}

TEST_F(Mailbox, TellsOnceWhatALetterBrought) {
    constexpr int seconds = 10;
    // Looks for up to ten seconds, at 30 frames each, and stops at the first sight of the text,
    // which is then still on the screen.
    const auto isTold = [] {
        for (int i = 0; i < seconds * 30; ++i, Townsman::frames(1))
            if (engine::Scene* scene = engine::director().runningScene();
                textsOn(scene).find(gameText("TXT_GET") + gainName(3001)) != std::string::npos)
                return true;
        return false;
    };
    panel->claimAll();
    claimed(1, 1);
    claimed(3, 1);
    EXPECT_TRUE(isTold());
    // Gives the first message time to vanish, or the second search would find it again. The
    // repeated answer for letter 1 must then bring no new one.
    Townsman::frames(seconds * 30);
    claimed(1, 1);
    EXPECT_FALSE(isTold());
}

TEST_F(Mailbox, StopsAtARefusalAndGoesOnFromThere) {
    panel->claimAll();
    claimed(1, 500);
    // Letter 3 has goods too, but the refusal of letter 1 ends the round. The goods of letter 1
    // still count as waiting, so a second claimAll() has something to ask for.
    EXPECT_FALSE(Owner::asked(MessageId::UpdateMailStateRes));
    EXPECT_TRUE(mailbox().hasGoodsWaiting(1));
    panel->claimAll();
    EXPECT_TRUE(Owner::asked(MessageId::UpdateMailStateRes));
}

TEST_F(Mailbox, ThrowsAwayNoGoods) {
    panel->deleteAll();
    deleted(2, 1);
    deleted(5, 1);
    EXPECT_EQ(deletions(), 2u);
    EXPECT_THAT(mailbox().getMailIds(), ElementsAre(1, 3, 4));
}

// Letter 9 is read, without goods and in the players' tab, so it could be deleted there. One
// finger holds the button while another changes the tab. Lifting the first must delete neither
// letter 9 nor letters 2 and 5, which were on show when it came down.
TEST_F(Mailbox, ThrowsAwayOnlyWhatWasOnShowWhenTheFingerCameDown) {
    constexpr engine::Vec2 deleteAll{904, 48}, players{236, 722};
    GetMailRes greeting;
    greeting.set_isend(true);
    Mail& mail = *greeting.add_mail();
    mail.set_id(9);
    mail.set_type(fromPlayer);
    mail.set_state(MAIL_READ);
    answer(MessageId::GetMailRes, greeting, 1);
    player.press(deleteAll);
    player.useFinger(1);
    player.tap(players);
    player.useFinger(0);
    player.lift();
    EXPECT_EQ(deletions(), 0u);
}

TEST_F(Mailbox, LetsThePlayerGoOnWhileItSendsTheNextRequest) {
    constexpr engine::Vec2 players{236, 722};
    panel->deleteAll();
    player.press(players);
    // The answer comes while the finger is still down, and the panel sends its next request at
    // once. The press has to survive that, so that lifting the finger still changes to the
    // players' tab.
    deleted(2, 1);
    ASSERT_EQ(deletions(), 2u);
    player.lift();
    EXPECT_THAT(textsOn(panel), HasSubstr(gameText("MAIL_COUNT")));
}

TEST_F(Mailbox, KeepsLettersWithGoodsNewForWhoeverLeaves) {
    panel->removeFromParent();
    // The same message that claims goods also marks a letter as read, so claims() counts the marks
    // for letters 2 and 5. Letters 1, 3 and 4 stay new because their goods are still there.
    EXPECT_EQ(claims(), 2u) << "the two without any are read";
}

TEST_F(Mailbox, ShowsLettersAsTheyWereWritten) {
    // Holds a markup tag, signs for printf and a caret code at once. None of them may be acted on,
    // for the text comes from another player.
    const std::string foreign = "<f c=red />100% %s ^f_-";
    GetMailRes list;
    list.set_rescode(1);
    list.set_isend(true);
    Mail& mail = *list.add_mail();
    mail.set_id(9);
    mail.set_type(fromPlayer);
    mail.set_title("From\n" + foreign);
    mail.set_content(foreign);
    Owner::answer(MessageId::GetMailRes, list);
    panel->showTab(fromPlayer);
    Townsman::frames(1);
    const std::string texts = textsOn(panel);
    // The line break in the title has become a blank, so that the title stays in one row.
    EXPECT_THAT(texts, HasSubstr("From " + foreign));
    // The title and the content both hold the text. The search goes on one character behind the
    // start of the first, so only a second, whole copy can match.
    EXPECT_THAT(texts.substr(texts.find(foreign) + 1), HasSubstr(foreign));
    EXPECT_THAT(textsOn(Townsman::shows(QXMailEditorPanle::create(foreign))), HasSubstr(foreign));
}

TEST_F(Mailbox, LetsNoForbiddenWordsOut) {
    forbidWords("('rude')");
    auto* editor = Townsman::shows(QXMailEditorPanle::create("Su Qing"));
    // The word is forbidden in small letters and must be found in capitals as well. The counts are
    // totals, so the 1 after the second text also shows that the first never went out.
    for (const auto& [text, sent] : {std::pair{"How RUDE!", 0u}, {"How kind!", 1u}}) {
        editor->field()->setText(text);
        editor->send();
        EXPECT_EQ(Townsman::sent(MessageId::SendMail), sent) << text;
    }
}

TEST(Letters, KeepTheGoodsThatNobodyHasClaimed) {
    Townsman player(5);
    GetMailRes list;
    list.set_rescode(1);
    const auto add = [&list](int id, int state) {
        Mail& mail = *list.add_mail();
        mail.set_id(id);
        mail.set_state(state);
        return &mail;
    };
    // The letters differ in just what matters: 1 and 2 show that goods wait whether a letter is
    // new or read, 3 that they are gone once taken, and 4 that a new letter alone is not enough.
    // Letter 5 has the cash of letter 3 but a state of 9.
    add(1, MAIL_NEW)->add_otheritems()->set_itemmodelid(3001);
    add(2, MAIL_READ)->set_cardpoint(5);
    add(3, MAIL_TAKEN)->set_cash(5);
    add(4, MAIL_NEW);
    add(5, 9)->set_cash(5);
    MailMgr& mailbox = *models().getMailMgr();
    mailbox.onGetMailRes(list);
    EXPECT_TRUE(mailbox.hasGoodsWaiting(1));
    EXPECT_TRUE(mailbox.hasGoodsWaiting(2));
    EXPECT_FALSE(mailbox.hasGoodsWaiting(3));
    EXPECT_FALSE(mailbox.hasGoodsWaiting(4));
    EXPECT_FALSE(mailbox.hasGoodsWaiting(5)) << "the servers say nothing that makes sense";
    EXPECT_FALSE(mailbox.hasGoodsWaiting(6)) << "there is none";
}

class Broadcasts : public testing::Test {
  protected:
    Broadcasts() : player(5) {}

    // The level decides where a text rolls: 0 is the system's and goes first, 1 belongs to the
    // main city and 2 to the ladder arena. The text is put into the manager before the banner
    // hears of it, so that the banner finds it there.
    static void announce(const std::string& text, int level) {
        CMessage message;
        message.set_type(0);
        message.set_content(text);
        message.set_level(level);
        models().getBroadcastMgr()->addMsg(&message);
        Townsman::hears(MessageId::CMessage, message);
    }
    // As they roll in, the first one first.
    static std::vector<std::string> rolling(const BroadcastLayer* banner) {
        auto lines = banner->lines();
        // The lines roll to the left, so the one furthest left came first. The sorting is done on
        // a copy.
        std::sort(lines.begin(), lines.end(),
                  [](const auto* a, const auto* b) { return a->position().x < b->position().x; });
        std::vector<std::string> texts;
        for (const auto* line : lines) texts.push_back(line->shownText());
        return texts;
    }
    static size_t waiting() { return models().getBroadcastMgr()->getPublicMsgArray().size(); }

    Townsman player;
};

TEST_F(Broadcasts, RollByOnceEachTheSystemsFirst) {
    BroadcastLayer* banner = Townsman::shows(BroadcastLayer::create(BroadcastLayer::Location::mainCity));
    for (const char* text : {"one", "two", "three"}) announce(text, 1);
    Townsman::frames(60);
    for (const char* text : {"first", "second"}) announce(text, 0);
    announce("last", 1);
    // The two of the system overtake three that are already rolling. "last" is not among the lines
    // yet: it waits until those have gone by.
    EXPECT_THAT(rolling(banner), ElementsAre(HasSubstr("first"), HasSubstr("second"), "one", "two", "three"));
    // Ends when only "last" is left in the queue. The limit of 3000 frames keeps a banner that
    // stands still from hanging the test.
    for (int i = 0; i < 3000 && waiting() > 1; ++i) Townsman::frames(1);
    EXPECT_THAT(rolling(banner), ElementsAre("last"));
    Townsman::frames(1000);
    EXPECT_EQ(waiting(), 0u);
    EXPECT_TRUE(banner->lines().empty());
}

TEST_F(Broadcasts, StayInOneRowHoweverLong) {
    BroadcastLayer* banner = Townsman::shows(BroadcastLayer::create(BroadcastLayer::Location::mainCity));
    announce("short", 1);
    // Holds a real line break, a backslash followed by n, and a carriage return with a break. Each
    // could open a second row, and the long tail could cause wrapping; the height of the short
    // line is the measure.
    announce("one\ntwo\\nthree\r\n" + std::string(300, 'x') + " end", 1);
    const auto lines = banner->lines();
    ASSERT_EQ(lines.size(), 2u);
    EXPECT_EQ(lines[1]->contentSize().height, lines[0]->contentSize().height);
}

TEST_F(Broadcasts, ThatLeadNowhereMakeRoomForOthersOnceTheyAreRead) {
    constexpr engine::Vec2 bell{969, 613};
    constexpr int boxed = 2;
    Townsman::shows(BroadcastLayer::create(BroadcastLayer::Location::mainCity));
    CMessage message;
    message.set_type(boxed);
    for (const char* text : {"below", "newest"}) {
        message.set_content(text);
        models().getBroadcastMgr()->addMsg(&message);
    }
    Townsman::hears(MessageId::CMessage, message);
    // The newest message is shown first, and the one below it only on the next tap of the bell.
    for (const char* text : {"newest", "below"}) {
        player.tap(bell);
        ASSERT_TRUE(QXDialogTips::isExist());
        // The reference keeps the dialog alive while its buttons are tapped, as one of these taps
        // closes it.
        const engine::Ref<QXDialogTips> tip = global().getPopingTips();
        EXPECT_EQ(tip->shownText(), text);
        for (const QXButton* button : Townsman::partsOf<QXButton>(tip))
            if (button->visible()) player.tap(button->worldBox().centre());
        Townsman::frames(30);
    }
    EXPECT_TRUE(models().getBroadcastMgr()->getMsgBoxMsgArray().empty());
}

TEST_F(Broadcasts, ThatAreToBeReadAtOnceLieOverTheNews) {
    addScreens();
    engine::openScreen(screens::news);
    Townsman::frames(60);
    // Makes sure that the news are really on show. Otherwise the message would be on top with
    // nothing under it, and the last check would prove nothing.
    ASSERT_TRUE(engine::findText(engine::seenNodes(), gameText("NEWS_TITLE")));
    CMessage message;
    message.set_type(4);
    message.set_content("The servers close");
    models().getBroadcastMgr()->addMsg(&message);
    Townsman::frames(30);
    // The nodes are listed in the order in which they are drawn, so the last one lies on top.
    EXPECT_EQ(engine::seenNodes().back().node->shownText(), message.content());
}

TEST_F(Broadcasts, OfOtherPlacesWaitForThese) {
    BroadcastLayer* ladder = Townsman::shows(BroadcastLayer::create(BroadcastLayer::Location::ladderArena));
    announce("elsewhere", 3);
    announce("<f c=red />here", 2);
    EXPECT_THAT(rolling(ladder), ElementsAre("<f c=red />here")) << "as it was written";
    Townsman::frames(1000);
    // The text for level 3 is still in the queue after a thousand frames, while the one for the
    // arena has rolled by and left it.
    EXPECT_EQ(waiting(), 1u);
    announce("for the one who leaves", 2);
    // The sending of the logout clears the banner, without waiting for any answer, so nothing
    // meant for this player rolls on for the next.
    engine::notices().post("NOTIFY_SOCKET_MSG_SEND_OK", MessageId::RoleLogout);
    EXPECT_TRUE(ladder->lines().empty());
}

}  // namespace
