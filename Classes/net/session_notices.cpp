// Notices of the gate that end the session, or that the client is too old.

#include "Classes/config/client_config.h"
#include "Classes/config/client_version.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/server_list.h"
#include "Classes/model/user_model.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/qx_net_call_back.h"
#include "Classes/net/reply_handlers.h"
#include "Classes/platform/wyx_plat_form_adapter.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "Classes/proto/GameVersion.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/util/qx_vol.h"
#include "engine/base/log.h"

namespace {

constexpr int updateTextsRow = 16;  // of "client_config"

// The text config is asked for key first; otherwise stands in when it has no such entry. The
// result goes to clientConfigText together with function.
struct UpdateQuestion {
    int kind;  // 0 leaves no choice
    const char *key, *function, *otherwise;
};
constexpr UpdateQuestion forced{0, "TXT_UPGRADE_1", "GetClientUpdateForceTips",
                                "Find New Game Version,Go to Update Please!"};
constexpr UpdateQuestion optional{1, "TXT_UPGRADE_2", "GetClientUpdateOptmizeTips",
                                  "Find New Game Version,Suggest Update To New Version，Enjoy It!"};

// The answer comes back as SIGNAL_EVENT_UPDATE_ANSWER, which QXNetCallBack::onSlot2FireInt
// handles; a 1 opens the update page.
void ask(const UpdateQuestion& question) {
    const std::string* text = TxtConfig::sharedTxtConfig()->objectForKey(question.key);
    platform().popYesNoDialog(
        clientConfigText(updateTextsRow, question.function, text ? *text : question.otherwise),
        SIGNAL_EVENT_UPDATE_ANSWER, question.kind);
}

// A main or sub version that differs in either direction forces the update, a higher dev version
// only suggests it. For client 1.4.2, both 1.5.0 and 1.3.9 force, 1.4.3 suggests, and 1.4.1 asks
// nothing.
void checkVersion(const Frame& frame) {
    const auto version = readBody<GameVersion>(frame.payload);
    engine::log(version.ShortDebugString());
    if (version.mainversion() != clientMainVersion || version.subversion() != clientSubVersion) {
        ask(forced);
        // This step is what sends the player to the server list once he has answered, even if he
        // declines.
        QXNet::instance()->setNetStep(QXNet::WAIT);
    } else if (version.devversion() > clientDevVersion) {
        ask(optional);
    }
}

void sessionBroken() {
    engine::logf("logoutGate() msg.eErrorCode_ActorDB:%d", GameGlobal::instance()->getServerTime());
    // Log out and reset the user model first, so that the server list opens with the old player's
    // state already dealt with.
    QXNet::instance()->logoutGate();
    ModelMgr::instance()->getUserModel()->reset();
    QXNetCallBack::leaveWith("AC_ACTORDB");
}

// The gate still knew an older session of ours: with a role we are simply in.
void loggedInTwice() {
    engine::logf("msg.eErrorCode_RepeatLogin:%d", GameGlobal::instance()->getServerTime());
    QXNet* net = QXNet::instance();
    net->setKeyReplies(0);
    // Without a role there is nobody to let in, so the player is told and goes back to the list.
    if (savedLogin().nroleid() <= 0) return QXNetCallBack::leaveWith("AC_REPEAT");
    net->letIn();
    // letIn comes first, as in stagesArrived; the player's data is asked for again only while a
    // full sync is under way.
    if (net->isFullSync()) net->syncPlayerData();
}

void sessionEnded(const Frame& frame) {
    const auto notice = readBody<ErrorCodeNotify>(frame.payload);
    // A reason that this client does not know reads as none.
    if (!notice.has_errorcode()) {
        // Protobuf keeps an unknown enum value among the unknown fields and prints it here, so the
        // log still shows the number.
        engine::logf("%s:%d", notice.ShortDebugString().c_str(), GameGlobal::instance()->getServerTime());
        return QXNetCallBack::gotoServerDownLayer();
    }
    // There is no default: a reason newly added to the enum needs a case here, or its notice does
    // nothing.
    switch (notice.errorcode()) {
        case ErrorCodeNotify::eErrorCode_ActorDB:
            return sessionBroken();
        case ErrorCodeNotify::eErrorCode_NoSink:
            return QXNetCallBack::leaveWith("AC_NOSINK");
        case ErrorCodeNotify::eErrorCode_RepeatLogin:
            return loggedInTwice();
    }
}

void loggedInElsewhere(const Frame&) {
    QXNetCallBack::leaveWith("NET_AC_ANOTHER_LOGIN");
    QXVol::playEffect(VOL_FAIL);
}

// Shows the list without any text, unlike the endings that go through leaveWith.
void serverDown(const Frame&) { QXNetCallBack::gotoServerDownLayer(); }

}  // namespace

// The handlers above are local to this file and are reached through this table, so a new notice
// needs an entry here.
const ReplyHandlers sessionNotices = {{MessageId::ErrorCodeNotify, sessionEnded},
                                      {MessageId::GameVersion, checkVersion},
                                      {MessageId::LoggedInElsewhere, loggedInElsewhere},
                                      {MessageId::ServerDown, serverDown}};
