// What the player sees and may touch while the servers take their time.

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Classes/UI/components/qx_net_loading_view.h"
#include "Classes/UI/dialog/qx_dialog_tips.h"
#include "Classes/UI/login/had_login.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/server_list.h"
#include "Classes/model/user_model.h"
#include "Classes/net/account_req.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/qx_net_call_back.h"
#include "Classes/net/send.h"
#include "Classes/proto/Account.pb.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "engine/app/message_box.h"
#include "engine/text/label.h"
#include "tests/net/game.h"

namespace {

// Tells only whether the view is to be seen. It can hold back touches before that, as the first
// test shows.
bool seen() { return GameGlobal::instance()->getNetloadingView()->visible(); }

// The text of the first child that has one, or an empty string when none has.
std::string shownId() {
    for (const auto& child : GameGlobal::instance()->getNetloadingView()->children())
        if (!child->shownText().empty()) return child->shownText();
    return {};
}

// Until the gate is told to speak again. Nor does it answer what the game then asks by itself.
void askInVain() {
    // The gate must know of the silences before the message goes out, or an answer could still
    // slip through.
    for (const char* question : {"0x10000047", "0x1000005e"}) Game::server(std::string("silent ") + question);
    sendMessage(MessageId::GetMail);
}

constexpr engine::Vec2 closeNews{898, 93};  // the cross of the board that opens after each login

// Lies in the scene and counts the touches that get through to it. A count that stays at 0 after a
// tap means that something else took the tap.
class Floor : public engine::Layer {
  public:
    bool touchBegan(engine::Touch*) override {
        ++touches;
        return true;
    }
    int touches = 0;
};

TEST(Waiting, TakesTouchesAtOnceAndShowsItselfLater) {
    Game game;
    ASSERT_TRUE(game.enterHub());
    game.seconds(2);  // by then the hub has its answers
    // The board has to go first, or it could be what keeps the taps from the floor.
    Game::tap(closeNews);
    auto floor = engine::Ref<Floor>::adopt(new Floor);
    floor->setTouchEnabled(true);
    Game::runningScene()->addChild(floor);
    askInVain();
    // Half a second after the message the tap is already held back, though nothing is seen. The
    // next half second makes it one in all, and by then the view shows.
    game.seconds(0.5f);
    Game::tap({500, 300});
    EXPECT_EQ(floor->touches, 0);
    EXPECT_FALSE(seen());
    game.seconds(0.5f);
    EXPECT_TRUE(seen());
    EXPECT_EQ(shownId(), "10010056");

    // With the second before, 31 seconds have gone by since the message. The wait must have ended
    // by itself, with its flag down and a tip on show.
    game.seconds(30);
    EXPECT_FALSE(seen());
    EXPECT_FALSE(QXNet::instance()->getWaitTheMsg());
    EXPECT_TRUE(QXDialogTips::isExist()) << "nobody tells the player that nothing came of it";
    game.seconds(3);
    Game::tap({500, 300});
    // One and not two: the tap made during the wait was swallowed, not kept for later.
    EXPECT_EQ(floor->touches, 1);
    // The servers keep their silences when a game ends, so each test that asks for some lifts them
    // again.
    Game::server("silent");
}

TEST(Waiting, IsNotProlongedByNewsThatNobodyAwaits) {
    Game game;
    ASSERT_TRUE(game.enterHub());
    game.seconds(1);
    askInVain();
    // Four times 8 seconds are 32, just over the 31 after which the test above finds the wait
    // ended. Were it begun anew by each push, only 8 seconds of it would be over at the end.
    for (int i = 0; i < 4; ++i) {
        Game::server("push 0x10010055 count: 2");
        game.seconds(8);
    }
    EXPECT_FALSE(QXNet::instance()->getWaitTheMsg());
    Game::server("silent");
}

TEST(Waiting, ForTheAccountServerLeavesTheWayBackOpen) {
    constexpr engine::Vec2 changeServer{512, 688}, close{990, 38}, back{50, 46};
    Game game;
    ASSERT_TRUE(game.untilScene<HadLogin>());
    // Nothing may be awaited any more, so that the view seen below belongs to the tap on the
    // change of server.
    ASSERT_TRUE(game.until([] { return !QXNet::instance()->getWaitTheMsg(); }));
    game.seconds(1);
    Game::server("silent 0x1001004b");
    Game::tap(changeServer);
    game.seconds(1);
    ASSERT_TRUE(seen());
    Game::tap(close);
    game.seconds(1);
    EXPECT_FALSE(seen());

    QXNetCallBack::gotoServerDownLayer();
    game.seconds(1);
    // Kept only to be compared with the later scene. It is not looked into, since the scene may be
    // gone by then.
    const engine::Scene* landing = Game::runningScene();
    ASSERT_TRUE(seen());
    Game::tap(back);
    game.seconds(0.1f);
    EXPECT_NE(Game::runningScene(), landing);
    Game::server("silent");
}

// Otherwise his taps would do nothing at all, and he would not know why.
TEST(Waiting, WithoutAGateSaysSoEachTime) {
    Game game;
    ASSERT_TRUE(game.enterHub());
    game.seconds(2);
    askInVain();
    game.seconds(31);  // the player has heard of a loss that was none
    // The silences end before the gate stops, so what follows is due to the missing gate alone.
    Game::server("silent");
    Game::server("stop gate");
    game.seconds(4);
    sendMessage(MessageId::GetMail);
    EXPECT_TRUE(QXNet::instance()->getWaitTheMsg()) << "the gate may soon be back";
    // The first message gets the full 31 seconds, in case the gate returns. Those after it must be
    // given up within 4, and each time a tip must be there right after sending.
    for (const float pause : {31, 4, 4}) {
        game.seconds(pause);
        EXPECT_FALSE(QXNet::instance()->getWaitTheMsg());
        sendMessage(MessageId::GetMail);
        EXPECT_TRUE(QXDialogTips::isExist());
    }
    Game::server("start gate");
}

TEST(Waiting, ForTheLoginInVainTellsWhyTheServersAreStopped) {
    Game game;
    ASSERT_TRUE(game.untilScene<HadLogin>());
    Game::server("silent 0x10000054");
    // Boxes of earlier tests are dropped, or the wait below could end at once with one of them.
    engine::clearRecentMessageBoxes();
    Game::tap(Game::enterButton);
    // The 40 seconds leave room for the login to be given up first, after about 30, and for the
    // reason to be fetched then.
    EXPECT_TRUE(game.until([] { return !engine::recentMessageBoxes().empty(); }, 40));
    EXPECT_EQ(engine::recentMessageBoxes().back().text, "Back at noon.");
    Game::server("silent");
}

TEST(Waiting, ForANewRoleSendsOnlyTheLastName) {
    Game game("local-newcomer");
    ASSERT_TRUE(game.untilScene<HadLogin>());
    game.seconds(1);
    // The result is used as a server straight away, so the list has to be there by now; hence the
    // second of waiting before.
    chooseServer(*findServer(1));
    Game::server("stop account");
    const ClientUserModel& login = *ModelMgr::instance()->getUserModel()->getClientUserModel();
    // Each name gets 31 seconds, so the wait for Abel is over before Bert is sent. Neither reaches
    // the account server, which is stopped.
    for (const char* name : {"Abel", "Bert"}) {
        AccountReq::createRole(QXNet::instance()->getAccountId(), login.ssession(), name, 1, 1, {});
        game.seconds(31);
        EXPECT_FALSE(QXNet::instance()->getWaitTheMsg());
    }
    Game::server("log");
    Game::server("start account");
    ASSERT_TRUE(game.until([&] { return login.nroleid() > 0; }));
    // The log was emptied before the server came back. It must begin with one creation,
    // 0x10000003, and go straight on to 0x10000002; if Abel had been sent as well, 0x10000003
    // would stand there twice.
    EXPECT_THAT(Game::server("log"), testing::StartsWith("0x10000003 0x10000002"));
    // A reference, so that the loop sees the roles when they arrive.
    const auto& roles = ModelMgr::instance()->getQueryRolesRes()->roles();
    ASSERT_TRUE(game.until([&] { return !roles.empty(); }));
    EXPECT_EQ(roles[0].rolename(), "Bert");
}

TEST(Waiting, ForAnAccountServerThatIsAwayEndsWhenItIsBack) {
    // Stopped before the game exists, so that its very first question already finds nobody.
    Game::server("stop account");
    Game game;
    game.seconds(20);
    EXPECT_TRUE(seen());
    Game::server("log");
    Game::server("start account");
    EXPECT_TRUE(game.untilScene<HadLogin>());
    // Each of the three ids stands there once: the tries of the 20 seconds before are not made up
    // for when the server returns.
    EXPECT_EQ(Game::server("log"), "0x10000043 0x10000001 0x10000002");
}

}  // namespace
