/*
 * Sends result codes and server notices through the game's handlers and checks what the player is
 * told, what is left of the login and which screen follows. The fixture sets up the screens, a
 * login on server 5 and a plain scene. taken() and choosesServer() each run a frame first, so that
 * tips and scene changes caused by a message have come about before they are looked at.
 */
#include "Classes/UI/dialog/qx_dialog_tips.h"
#include "Classes/UI/login/server_info_layer.h"
#include "Classes/app/screens.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/user_model.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/qx_net_call_back.h"
#include "Classes/net/reply_handlers.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "engine/app/director.h"
#include "engine/app/message_box.h"
#include "engine/base/notices.h"
#include "tests/support/device.h"

namespace {

class Session : public Device {
  protected:
    Session() {
        addScreens();
        GameGlobal::instance();
        login().set_nserverid(5);
        login().set_ssession("secret");
        // The scene needs a child, because choosesServer() looks at the first one without asking
        // whether it is there.
        engine::director().runScene(engine::Scene::createWith(engine::Node::create()));
        runFrames(1);
    }
    static ClientUserModel& login() { return *ModelMgr::instance()->getUserModel()->getClientUserModel(); }
    // What the player was told since the last time.
    static std::vector<std::string> taken() {
        std::vector<std::string> texts;
        runFrames(1);
        if (QXDialogTips* tip = GameGlobal::instance()->getPopingTips()) {
            texts.push_back(tip->shownText());
            // The tip and the boxes are cleared away once read, so the next call returns only what
            // is new.
            tip->removeFromParent();
        }
        for (const engine::MessageBox& box : engine::recentMessageBoxes()) texts.push_back(box.text);
        engine::clearRecentMessageBoxes();
        return texts;
    }
    static bool choosesServer() {
        runFrames(1);
        engine::Scene* scene = engine::director().runningScene();
        return scene && dynamic_cast<ServerInfoLayer*>(scene->children().at(0).get());
    }
    using Texts = std::vector<std::string>;
    // No test uses this object by name; it has to be alive while messages arrive.
    QXNetCallBack callBack;
};

TEST_F(Session, ResultCodesAreToldAndActedUpon) {
    for (const int silent : {1, 2, 13, 17}) raiseResultCode(silent);
    EXPECT_EQ(taken(), Texts());
    EXPECT_FALSE(choosesServer());
    raiseResultCode(18);
    EXPECT_EQ(login().ssession(), "");
    raiseResultCode(4);
    EXPECT_EQ(taken(), Texts{"WARNING!ERROR_CODE:4"});
    // The reply has code 0 and an empty body, and is reported like an error.
    QXNetCallBack::deliver({MessageId::FriendListRes, 0, {}});
    EXPECT_EQ(taken(), Texts{"WARNING!ERROR_CODE:0"}) << "an answer without a code is no success";
    raiseResultCode(15);
    EXPECT_EQ(taken(), Texts{"WARNING!ERROR_CODE:15"});
    // Code 15 also forgets the chosen server, unlike code 4, which only warns.
    EXPECT_EQ(login().nserverid(), 0);
    EXPECT_TRUE(choosesServer());
}

TEST_F(Session, NothingInterruptsABattle) {
    int fullBags = 0;
    engine::notices().observe(GameGlobal::instance(), "K_PACKET_FULL", [&](const auto&) { ++fullBags; });
    GameGlobal::instance()->setInBattle(true);
    for (const int code : {4, 15, 502}) raiseResultCode(code);
    EXPECT_EQ(taken(), Texts());
    EXPECT_EQ(login().nserverid(), 5);
    EXPECT_EQ(fullBags, 0);
    GameGlobal::instance()->setInBattle(false);
    // Codes that came during the battle are dropped and not saved up: the count is 1 after this
    // signal, where a delayed 502 would have made it 2.
    QXSigSlot::instance()->fireSlot3(SIGNAL_EVENT_RESULT_CODE, 502, {"ignored"});
    EXPECT_EQ(fullBags, 1);
}

TEST_F(Session, ABrokenSessionLeadsBackToTheServers) {
    ErrorCodeNotify notice;
    notice.set_errorcode(ErrorCodeNotify::eErrorCode_ActorDB);
    login().set_naccountid(9);
    receive(MessageId::ErrorCodeNotify, notice);
    EXPECT_EQ(taken(), Texts{"Your session has ended. Please choose a server again."});
    EXPECT_EQ(login().naccountid(), 0);
    EXPECT_TRUE(choosesServer());
}

TEST_F(Session, AnUnknownReasonLeadsBackToTheServers) {
    login().set_nroleid(70);
    // Having a role does not help here, unlike with a repeated login, and the player is led back
    // without a word.
    findReplyHandler(MessageId::ErrorCodeNotify)->apply({MessageId::ErrorCodeNotify, 0, "\x08\x09"});
    EXPECT_EQ(taken(), Texts());
    EXPECT_TRUE(choosesServer());
}

TEST_F(Session, ARepeatedLoginGoesOnWhenThereIsARole) {
    ErrorCodeNotify notice;
    notice.set_errorcode(ErrorCodeNotify::eErrorCode_RepeatLogin);
    login().set_nroleid(70);
    // The notice has to end the pending gate login, or the flag would stay set.
    QXNet::instance()->setLoginToGateing(true);
    receive(MessageId::ErrorCodeNotify, notice);
    EXPECT_FALSE(QXNet::instance()->getLoginToGateing());
    EXPECT_EQ(taken(), Texts());
    // Without a role there is nothing to go on with, so the same notice is now told to the player.
    login().set_nroleid(0);
    receive(MessageId::ErrorCodeNotify, notice);
    EXPECT_EQ(taken().size(), 1u);
}

}  // namespace
