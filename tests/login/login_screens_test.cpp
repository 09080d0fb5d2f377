// The rules of the screens between the login and the game.

#include <gmock/gmock.h>

#include "Classes/UI/components/qx_text_fields.h"
#include "Classes/UI/components/role_head.h"
#include "Classes/UI/login/role_layer.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/server_list.h"
#include "Classes/proto/Account.pb.h"
#include "engine/base/clock.h"
#include "tests/widgets/widgets_stage.h"

using testing::ElementsAre;
using testing::EndsWith;

namespace {

// The models live in a singleton, so each test destroys them and leaves no servers or roles to the
// next one.
struct ServerList : testing::Test {
    ~ServerList() override { ModelMgr::destroy(); }
    // Ids are given by position, starting from 1, because the size is read after the server was
    // added: {1, 9} makes server 1 with state 1 and server 2 with state 9.
    static void list(const std::vector<int>& states) {
        Servers& servers = *ModelMgr::instance()->getServers();
        servers.Clear();
        for (const int state : states) {
            ServerInfo& server = *servers.add_servers();
            server.set_id(servers.servers_size());
            server.set_state(state);
        }
    }
};

TEST_F(ServerList, OffersTheFirstRecommendedServerElseTheLastOpenOne) {
    // Bit 1 means open and 8 recommended, but 8 counts only together with 1: in {8, 1, 8} the
    // plain open server 2 wins. A best of 0 stands for no server at all, which no real id can be
    // mistaken for.
    const struct {
        std::vector<int> states;
        int best;
    } cases[] = {{{1, 9, 1, 9}, 2}, {{1, 1, 0}, 2}, {{8, 1, 8}, 2}, {{0, 8}, 0}, {{}, 0}};
    for (const auto& [states, best] : cases) {
        list(states);
        const ServerInfo* server = findBestServer();
        EXPECT_EQ(server ? server->id() : 0, best);
    }
}

TEST_F(ServerList, OffersAnOpenServerWhereThePlayerHasARoleBeforeAnyOther) {
    RoleInfo& role = *ModelMgr::instance()->getQueryRolesRes()->add_roles();
    role.set_roleid(7);
    role.set_servergroupid(3);
    list({1, 9, 1, 1});
    EXPECT_EQ(findBestServer()->id(), 3);
    list({1, 9, 0, 1});
    EXPECT_EQ(findBestServer()->id(), 2) << "his own is closed";
}

// Without bit 1 the icon is state0, whatever else is set. Among open servers 8 beats 16 and 16
// beats 4, while 2 changes nothing: 1 | 4 | 16 shows state3, and 31 shows tuijian_icon.
TEST_F(ServerList, MarksServersByTheirState) {
    const std::pair<int, const char*> cases[] = {{1, "state1"},         {3, "state1"},
                                                 {1 | 2 | 4, "state2"}, {1 | 4 | 16, "state3"},
                                                 {31, "tuijian_icon"},  {2 | 4 | 8 | 16, "state0"}};
    for (const auto& [state, icon] : cases) {
        list({state});
        EXPECT_EQ(serverIcon(findServer(1)), std::string("ui/login/server/") + icon + ".png") << state;
    }
    EXPECT_EQ(serverIcon(findServer(7)), "ui/login/server/state0.png") << "not listed";
}

class Head : public WidgetsStage, public QXUIEventDelegate {
  protected:
    void nodeDoubleClick(engine::Node*) override { heard.emplace_back("double"); }
    void nodeTouchEnded(engine::Node*, engine::Touch*) override { heard.emplace_back("ended"); }
    std::vector<std::string> heard;
};

TEST_F(Head, ShowsThePictureOfItsId) {
    const std::pair<int, const char*> created[] = {{0, "00.png"}, {2, "01.png"}, {3, "03.png"},
                                                   {4, "03.png"}, {7, "00.png"}, {-1, "00.png"}};
    for (const auto& [id, picture] : created) EXPECT_THAT(headId2Png(id), EndsWith(picture)) << id;
    RoleHead* head = RoleHead::createWithHeadId(3);
    head->setHeadId(0);
    EXPECT_THAT(head->shownPicture(), EndsWith("01.png")) << "nobody can choose the empty head";
}

TEST_F(Head, AnswersWhenTheFingerLandsAndTellsOfTwoTaps) {
    // With a scripted clock the double tap does not depend on how fast the test runs.
    engine::clock().script(1000, 0);
    RoleHead* head =
        put(RoleHead::createWithHeadId(1, [this](QXTouchAbleSprite*) { heard.emplace_back("landed"); }),
            {300, 300});
    head->setUIDelegate(this);
    press({300, 300});
    EXPECT_THAT(heard, ElementsAre("landed"));
    lift({300, 300});
    tap({300, 300});
    EXPECT_THAT(heard, ElementsAre("landed", "ended", "landed", "double", "ended"));
    // Only the scene is hidden and the head itself is left as it was, so the touch has to look at
    // its parents too.
    scene->setVisible(false);
    tap({300, 300});
    EXPECT_EQ(heard.size(), 5u) << "nobody sees it";
}

TEST(RoleName, HoldsLettersAndDigitsOfLimitedWidth) {
    for (const char* name : {"Rider7", "a", "Z9"}) EXPECT_FALSE(RoleLayer::checkIllegal(name)) << name;
    // Stricter than the field below, which lets Chinese characters in and limits only their width.
    for (const char* name : {"two words", "a_b", "a-b", "赵云", "<f/>"})
        EXPECT_TRUE(RoleLayer::checkIllegal(name)) << name;

    // The width ends at 12, where a Latin letter takes 1 and a Chinese character 2: eleven letters
    // have room for one more, and so have five characters (10 + 2), but six are full. The blank
    // and the line break would fit and are refused for what they are.
    const struct {
        const char *before, *added;
        bool refused;
    } cases[] = {{"TwelveLetter", "s", true},
                 {"ElevenLette", "r", false},
                 {"赵云赵云赵云", "赵", true},
                 {"赵云赵云赵", "云", false},
                 {"a", " ", true},
                 {"a", "\n", true}};
    NameField* field = NameField::create("", {200, 40});
    for (const auto& [before, added, refused] : cases) {
        field->setText(before);
        field->insertText(added);
        EXPECT_EQ(field->text(), refused ? before : before + std::string(added));
    }
    // No frames run in this test, so what create() made is released by hand.
    engine::releaseFrameObjects();
}

}  // namespace
