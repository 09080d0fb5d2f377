// From the gate's answer to the login up to the player's data. Some replies make the client ask for the next.

#include "Classes/config/json_config.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/player_identity.h"
#include "Classes/model/server_list.h"
#include "Classes/model/user_model.h"
#include "Classes/model/vip.h"
#include "Classes/net/account_req.h"
#include "Classes/net/message_table.h"
#include "Classes/net/qx_chat_net.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/qx_net_call_back.h"
#include "Classes/net/reply_handlers.h"
#include "Classes/net/send.h"
#include "Classes/platform/wyx_plat_form_adapter.h"
#include "Classes/proto/Account.pb.h"
#include "Classes/proto/ActivityPart.pb.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/util/qx_sig_slot.h"
#include "engine/app/message_box.h"
#include "engine/base/clock.h"
#include "engine/base/notices.h"

namespace {

// Only entered and enteredAgain lead on into the game. gateClosed and leftServer end the handling
// quietly, and a code not listed here leads to LOGIN_AGAIN.
enum GateResult { entered = 1, enteredAgain = 13, gateClosed = 15, leftServer = 16 };
enum RoleState { offline = 0, inWorld = 3 };

QXNet& net() { return *QXNet::instance(); }

// The account has no role, or none that is known here.
void askForRole() {
    // The saved session is the key to the role query. An empty one leaves nothing to ask with, so
    // the reconnect type becomes LOGIN_AGAIN and the gate is not logged out here.
    const std::string session = savedLogin().ssession();
    if (session.empty()) return net().setReconnType(QXNet::LOGIN_AGAIN);
    // The gate is left first; the role is then asked for through AccountReq with the account id
    // and the saved session.
    net().logoutGate();
    AccountReq::getRoleInfo(net().getAccountId(), session);
}

// Taken when the gate reports the account as offline. The account id goes into the saved login
// before the role is chosen, so both paths below find it there.
void enterWorld() {
    net().setKeyReplies(0);
    ClientUserModel& login = savedLogin();
    login.set_naccountid(static_cast<int64_t>(net().getAccountId()));
    // A role id of 0 is also what announceSent leaves behind once a logout is out, so after a
    // logout the role is asked for anew instead of selected.
    login.nroleid() > 0 ? net().selectRole(login.nroleid()) : askForRole();
}

// Taken when the gate says the role is still in the world, so no role has to be selected. letIn()
// comes first and holds for every path below, also the one that keeps the screens.
void returnToWorld() {
    net().letIn();
    if (net().keepsScreens()) return;
    net().setKeyReplies(0);
    // A known role brings a sync of the player's data only when a full sync is due; otherwise
    // nothing more is requested here.
    if (savedLogin().nroleid() < 1)
        askForRole();
    else if (net().isFullSync())
        net().syncPlayerData();
}

// The result code is raised before any early return, so listeners hear of every answer, refusals
// included. Only an accepted login gets as far as the account state.
void gateAnswered(const Frame& frame) {
    const auto answer = readBody<RapidRes>(frame.payload);
    raiseResultCode(answer.rescode());
    // The player is at the list of servers by now.
    if (answer.rescode() == gateClosed || answer.rescode() == leftServer) return;
    if (answer.rescode() != entered && answer.rescode() != enteredAgain) {
        // Whoever is on a screen is told why he leaves it.
        if (net().keepsScreens()) engine::showMessageBox(gameText("AC_ACTORDB"));
        return net().setReconnType(QXNet::LOGIN_AGAIN);
    }
    // The two states exclude each other, and another value, such as 2, starts nothing.
    if (answer.accountstate() == offline) enterWorld();
    if (answer.accountstate() == inWorld) returnToWorld();
}

// Reads column v of row 13 in client_config; when the table has no such row, 480 is used.
int energySeconds() {
    constexpr int row = 13, usual = 480;
    const Json::Value& table = JsonConfig::instance()->readJsonConfig("client_config", true);
    return tableRow(table, row).isNull() ? usual : cellNumber(tableRow(table, row), "v");
}

// Follow-up questions once the player is in. Both messages are sent with Await::never, so entering
// does not wait for their answers.
void askAfterEntry() {
    constexpr int signIn = 24, query = -1;
    ActorActivityReq activity;
    activity.set_nactivityid(signIn);
    activity.set_nreqtype(query);
    sendMessage(MessageId::ActorActivityReq, &activity, {Await::never});
    user().saveInfo();
    sendMessage(MessageId::AskMyGang, nullptr, {Await::never});
}

// Ends the login: the flags of the login phase are dropped, the player's data is stored, and what
// depends on it is set afterwards. A full sync and a mere reconnect part ways near the end.
void enteredGame(const Frame& frame) {
    GameGlobal* global = GameGlobal::instance();
    global->setInCreateRole(false);
    AccountReq::setACCOUNT_REQ_STEP(false);
    net().setWebViewLogin(false);
    platform().setPartnerTokenAvailable(false);
    ModelMgr* models = ModelMgr::instance();
    // The body is parsed straight into the user info of the model, before the attributes are
    // looked up below.
    readBody(frame.payload, *models->getUserInfo());
    const int serverTime = attribute(ACTOR_PROP_SERVER_TIME);
    // The offset is server time minus local time. With 1000 on the server and 940 here it is 60,
    // which added to the local clock gives the server's time.
    global->g_timeDiff = serverTime - static_cast<int>(engine::clock().seconds());
    models->getVIP()->setVipLevel(attribute(ACTOR_PROP_VIP_LEVEL));
    raisePlayerIdentity();
    net().recounted();
    if (net().isFullSync()) QXChatNet::instance()->reset();
    global->setApRecoverTime(energySeconds());
    askAfterEntry();
    // Only a reconnect without a full sync has to refresh limits and recounted values for what is
    // already on show.
    if (net().isFullSync()) return;
    engine::notices().post("NOTIFY_LIMIT_UPDATE");
    showRecounted();
}

void tutorialStepArrived(const Frame& frame) {
    // Outside a full sync the step is dropped whole: the stored step stays, and neither the wait
    // nor the key replies are touched.
    if (!net().isFullSync()) return;
    const auto step = readBody<ClientLogRecordReq>(frame.payload);
    GameGlobal::instance()->setGuide2Step(static_cast<short>(step.mainstep()),
                                          static_cast<short>(step.substep()));
    net().recvWaitMsg(frame.id);
    QXNetCallBack::recvKeyMsg();
}

// The servers' word that the link is over is handled by the same call that a failed send uses.
void linkOver(const Frame&) { net().connectionLost(); }

}  // namespace

const ReplyHandlers loginSync = {{MessageId::RapidRes, gateAnswered},
                                 {MessageId::ActorCreateInfo, enteredGame},
                                 {MessageId::TutorialStep, tutorialStepArrived},
                                 {MessageId::LinkOver, linkOver}};
