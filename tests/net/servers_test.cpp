// What becomes of the server that the player used last.

#include <gtest/gtest.h>

#include "Classes/UI/login/had_login.h"
#include "Classes/UI/login/role_layer.h"
#include "Classes/UI/login/server_info_layer.h"
#include "Classes/UI/mainlayer/main_layer_scene.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/server_list.h"
#include "Classes/net/account_req.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/short_conn_mgr.h"
#include "Classes/proto/Account.pb.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "engine/app/director.h"
#include "engine/base/notices.h"
#include "tests/net/game.h"

namespace {

// Every game begins on the first server, whatever the one before it chose.
class LastServer : public testing::Test {
  protected:
    // Runs after a failed ASSERT too. The body comes before the members are destroyed, so the game
    // is still there while its saved choice goes back to server 1.
    ~LastServer() override {
        savedLogin().set_nserverid(1);
        Game::server("servers 1=9 2=1");
    }
    Game game;
};

// Looks only at the first child of the running scene, and is false while there is no scene or an
// empty one.
template <class Layer>
bool isShown() {
    engine::Scene* scene = Game::runningScene();
    return scene && !scene->children().empty() && dynamic_cast<Layer*>(scene->children().front().get());
}

TEST_F(LastServer, ThatHasClosedLeadsToTheListWhereAnotherCanBeChosen) {
    ASSERT_TRUE(game.enterHub());
    Game::server("servers 1=0 2=1");
    // The list at hand still has the old state of server 1. It is emptied before the new login,
    // which then cannot go by it.
    ModelMgr::instance()->getServers()->Clear();
    QXNet::instance()->setReconnType(QXNet::LOGIN_AGAIN);
    ASSERT_TRUE(game.until(isShown<ServerInfoLayer>));
    game.seconds(3);  // what has happened is told first
    constexpr engine::Vec2 secondServer{200, 446};
    Game::tap(secondServer);
    // Sooner than the list would log in by itself.
    ASSERT_TRUE(game.until([] { return dynamic_cast<HadLogin*>(Game::runningScene()); }, 2));
    EXPECT_EQ(savedLogin().nserverid(), 2);
}

TEST_F(LastServer, IsLeftBeforeAnotherIsEntered) {
    ASSERT_TRUE(game.enterHub());
    game.seconds(1);
    // The first round takes the player's own role and must end in the hub again. The second one,
    // from the same list, takes another server.
    engine::director().replaceScene(
        engine::Scene::createWith(ServerInfoLayer::create(ServerInfoLayer::R_ROLE)));
    game.seconds(1);
    constexpr engine::Vec2 ownRole{200, 210}, firstOther{200, 455};
    Game::tap(ownRole);
    ASSERT_TRUE(game.untilScene<MainLayerScene>());

    engine::director().replaceScene(
        engine::Scene::createWith(ServerInfoLayer::create(ServerInfoLayer::R_ROLE)));
    game.seconds(2);  // by then the hub has asked for everything
    // Reading the log also empties it. What the hub asked before the tap is thrown away here, so
    // that the later reading has only what the tap caused.
    Game::server("log");
    Game::tap(firstOther);
    ASSERT_TRUE(game.until(isShown<RoleLayer>));
    // The whole log is compared: one message more, or another before it, would fail.
    EXPECT_EQ(Game::server("log"), "0x10000007");
    EXPECT_EQ(savedLogin().nserverid(), 2);
}

TEST_F(LastServer, WhoseAddressIsMissingIsLookedUpAnew) {
    ASSERT_TRUE(game.untilScene<HadLogin>());
    game.seconds(1);
    // Each address goes while the login is on show, so the tap that follows finds a chosen server
    // without one.
    for (ServerInfo& server : *ModelMgr::instance()->getServers()->mutable_servers()) server.clear_ip();
    Game::tap(Game::enterButton);
    game.seconds(5);
    EXPECT_TRUE(game.enterHub());
}

TEST_F(LastServer, IsNotEnteredWithHalfALogin) {
    // First a session without an account id, then an account id without a session. Both carry the
    // code 1, so only the missing half tells them from a full answer.
    for (const bool hasSession : {true, false}) {
        ASSERT_TRUE(game.untilScene<HadLogin>());
        LoginServerAws answer;
        answer.set_rescode(1);
        hasSession ? answer.set_sessiondata("session") : answer.set_accountid(7);
        AccountReq::setACCOUNT_REQ_STEP(true);
        // Posted as a notice within the process, as if it had come from the account server, which
        // would not send such a thing.
        engine::notices().post(
            "NOTIFY_SHORT_CONN_SOCKET_MSG",
            ShortResp{MessageId::LoginServer, false, {MessageId::LoginServerAws, 0, writeBody(answer)}});
        EXPECT_TRUE(game.until(isShown<ServerInfoLayer>, 1)) << "nothing else would lead on";
        // Brings the login back for the second round, which begins by waiting for it.
        QXNet::instance()->setReconnType(QXNet::LOGIN_AGAIN);
    }
}

}  // namespace
