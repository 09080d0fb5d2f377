// Missions, letters, notices and gifts, as a returning player finds them.

#include <gmock/gmock.h>
#include <json/json.h>

#include "Classes/UI/components/qx_markup_text_box.h"
#include "Classes/UI/mail/mail_panel.h"
#include "Classes/UI/mainlayer/online_rewards.h"
#include "Classes/UI/mission/daily_mission_panel.h"
#include "Classes/UI/mission/mission_panel.h"
#include "Classes/UI/mission/mission_ways.h"
#include "Classes/UI/notices/broadcast_layer.h"
#include "Classes/app/screens.h"
#include "Classes/model/limit_model.h"
#include "Classes/model/mail_mgr.h"
#include "Classes/proto/Message.pb.h"
#include "Classes/proto/TaskPart.pb.h"
#include "Classes/proto/mail.pb.h"
#include "tests/town/player.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

MissionMgr& missions() { return *models().getMissionMgr(); }

// Missions 1 to 11 lead to the screen of that number, 21 to 23 to stages, 30 nowhere.
Json::Value missionTable() {
    Json::Value table(Json::arrayValue);
    const auto add = [&table](int id, const std::string& turn) {
        Json::Value row;
        row["id"] = id;
        row["type"] = id % 2 ? MISSION_MAIN : MISSION_BRANCH;
        row["turn"] = turn;
        table.append(row);
    };
    for (int number = 1; number <= 11; ++number) add(number, "{2," + std::to_string(number) + "}");
    add(21, "{1,1,0}");
    add(22, "{1,12,2}");
    add(23, "{1,14,0}");
    add(30, "");
    return table;
}

class MissionWays : public testing::Test {
  protected:
    MissionWays() : player(5) {
        addScreens();
        missions().init(missionTable());
        Townsman::wins(11);
        for (const char* name :
             {"QXArenaScene", "FriendScene", "QXWorldScene", "BsStrengScene", "WjwScene", "LuaScene",
              "GemScene", "QXCardChooseLayer", "QXSkillLayer", "QXWorldBossScene"})
            engine::addScreen(name, [this, name](const engine::ScreenArguments& arguments) {
                opened_ = name;
                for (const auto& argument : arguments) opened_ += ' ' + std::to_string(argument.integer());
            });
    }
    ~MissionWays() override { addScreens(); }

    std::string opened(int mission, MissionPage from) {
        opened_.clear();
        goToMission(mission, from);
        return opened_;
    }
    static void setFeatures(bool open) {
        for (const int feature : {1, 4, 5, 6, 12, 19})
            models().getLimitModelMgr()->getLimitModel(feature)->setOpen(open);
    }

    Townsman player;

  private:
    std::string opened_;
};

TEST_F(MissionWays, LeadWhereTheyName) {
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
    } cases[] = {
        {1, false, false}, {4, false, false}, {5, false, false}, {7, false, false}, {9, false, true}};
    for (const auto& each : cases) {
        EXPECT_EQ(opened(each.mission, MissionPage::list), "") << each.mission;
        EXPECT_EQ(!Townsman::told().empty(), each.listTells) << each.mission;
        EXPECT_EQ(opened(each.mission, MissionPage::today), "") << each.mission;
        EXPECT_NE(Townsman::told(), "") << each.mission;
    }
    EXPECT_EQ(opened(2, MissionPage::list), "FriendScene 0");
    EXPECT_EQ(opened(2, MissionPage::today), "");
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
    EXPECT_THAT(ids(), ElementsAre(4, 1, 3, 2));
    QXMissionRewardDlg::showRewardDlg(4);
    ActorFinishTaskAck claimed;
    claimed.set_rescode(1);
    claimed.set_ntaskid(4);
    Townsman::hears(MessageId::ActorFinishTaskAck, claimed);
    EXPECT_THAT(ids(), ElementsAre(4, 1, 3, 2));
    missions().onDeleteMission(4);
    Townsman::hears(MessageId::ActorTaskDeleteAck, ActorTaskDeleteAck());
    EXPECT_THAT(ids(), ElementsAre(1, 3, 2));
}

TEST(DailyMissions, FillTheBarUpToTheLastChestReached) {
    const std::pair<int, int> cases[] = {{0, 0},   {9, 9},   {10, 17}, {25, 17},
                                         {30, 38}, {49, 60}, {50, 83}, {90, 83}};
    for (const auto& [points, percent] : cases)
        EXPECT_EQ(QXDailyMissionPanel::filled(points), percent) << points;
}

TEST(OnlineGifts, ShowTheNextOneBesideItsNeighbour) {
    constexpr struct {
        int next;
        bool due;
        int first;
    } cases[] = {{1, false, 1}, {1, true, 1}, {2, false, 1}, {2, true, 2}, {5, true, 5},
                 {6, false, 5}, {6, true, 5}, {0, false, 5}, {0, true, 5}};
    for (const auto& each : cases)
        EXPECT_EQ(OnlineRewards::firstShown(each.next, each.due), each.first) << each.next << each.due;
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
    add(1, MAIL_NEW)->add_otheritems()->set_itemmodelid(3001);
    add(2, MAIL_READ)->set_cardpoint(5);
    add(3, MAIL_TAKEN)->set_cash(5);
    add(4, MAIL_NEW);
    MailMgr& mailbox = *models().getMailMgr();
    mailbox.onGetMailRes(list);
    EXPECT_TRUE(mailbox.hasGoodsWaiting(1));
    EXPECT_TRUE(mailbox.hasGoodsWaiting(2));
    EXPECT_FALSE(mailbox.hasGoodsWaiting(3));
    EXPECT_FALSE(mailbox.hasGoodsWaiting(4));
    EXPECT_FALSE(mailbox.hasGoodsWaiting(5));
}

class Broadcasts : public testing::Test {
  protected:
    Broadcasts() : player(5) {}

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
    EXPECT_THAT(rolling(banner), ElementsAre(HasSubstr("first"), HasSubstr("second"), "one", "two", "three"));
    for (int i = 0; i < 3000 && waiting() > 1; ++i) Townsman::frames(1);
    EXPECT_THAT(rolling(banner), ElementsAre("last"));
    Townsman::frames(1000);
    EXPECT_EQ(waiting(), 0u);
    EXPECT_TRUE(banner->lines().empty());
}

TEST_F(Broadcasts, StayInOneRowHoweverLong) {
    BroadcastLayer* banner = Townsman::shows(BroadcastLayer::create(BroadcastLayer::Location::mainCity));
    announce("short", 1);
    announce("one\ntwo\\nthree\r\n" + std::string(300, 'x') + " end", 1);
    const auto lines = banner->lines();
    ASSERT_EQ(lines.size(), 2u);
    EXPECT_EQ(lines[1]->contentSize().height, lines[0]->contentSize().height);
}

TEST_F(Broadcasts, OfOtherPlacesWaitForThese) {
    BroadcastLayer* ladder = Townsman::shows(BroadcastLayer::create(BroadcastLayer::Location::ladderArena));
    announce("elsewhere", 3);
    announce("<f c=red />here", 2);
    EXPECT_THAT(rolling(ladder), ElementsAre("<f c=red />here")) << "as it was written";
    Townsman::frames(1000);
    EXPECT_EQ(waiting(), 1u);
    announce("for the one who leaves", 2);
    engine::notices().post("NOTIFY_SOCKET_MSG_SEND_OK", MessageId::RoleLogout);
    EXPECT_TRUE(ladder->lines().empty());
}

}  // namespace
