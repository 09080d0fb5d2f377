// The road to the gate, and away from it; and two questions that many screens ask.

#include <utility>

#include "Classes/config/client_version.h"
#include "Classes/model/game_global.h"
#include "Classes/model/mail_mgr.h"
#include "Classes/model/mission_mgr.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/server_list.h"
#include "Classes/model/user_model.h"
#include "Classes/net/account_req.h"
#include "Classes/net/net_recv_schedule.h"
#include "Classes/net/qx_chat_net.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/reply_handlers.h"
#include "Classes/net/send.h"
#include "Classes/net/skill_requests.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "Classes/proto/OperatorRole.pb.h"
#include "engine/base/log.h"

void QXNet::setNetStep(NetStep step) {
    // Orders still in the queue go out while the gate knows the player, since setConn(false) below
    // ends the connection and netStep_ at WAIT keeps keepConnected from opening another.
    if (GameGlobal::instance()->getNetWorkOK() && connected_ && !LoginToGateing_) schedule_->sendAllPackets();
    clearWaitMsg();
    netStep_ = WAIT;
    setConn(false);
    if (step == WANTED) NEW_LOGIN_STEP_ = true;
}

void QXNet::setReconnTypeForChangeServer(ReconnType type) {
    reconnType_ = type;
    // Clears the models but leaves connection and account alone; setReconnType does the rest.
    if (type == LOGIN_AGAIN) ModelMgr::instance()->clear();
}

void QXNet::setReconnType(ReconnType type) {
    setReconnTypeForChangeServer(type);
    // With KEEP_MODELS nothing but the type changes. LOGIN_AGAIN drops the gate, forgets the user
    // and starts over at the account server.
    if (type != LOGIN_AGAIN) return;
    setNetStep(WAIT);
    user().reset();
    AccountReq::dirLoginAccount();
}

void QXNet::setGateStatusImp() {
    NEW_LOGIN_STEP_ = false;
    netStep_ = WANTED;
    const ClientUserModel& login = savedLogin();
    if (login.sip().empty() || login.nserverid() <= 0) {
        ModelMgr::instance()->getServers()->Clear();  // only a new list can tell the address
        // This puts netStep_ back to WAIT through setNetStep, so no connection is tried without an
        // address.
        return setReconnType(LOGIN_AGAIN);
    }
    // Comes before setConn(false), because it resets gatePause_: a connection dropped there then
    // costs only the first pause, not one grown by earlier failures.
    waitForMsg(e_wait_conn);
    setConn(false);
}

void QXNet::dirLoginGate() {
    if (netStep_ == WAIT) return setNetStep(WANTED);
    const ClientUserModel& login = savedLogin();
    engine::logf("server_id:%d", login.nserverid());
    // The session can be taken up again only with a server that is still listed, an account and a
    // session text. If one of them is missing, the way begins at the account server.
    if (login.nserverid() <= 0 || !findServer(login.nserverid()) || !login.naccountid() ||
        login.ssession().empty())
        return setReconnType(LOGIN_AGAIN);
    // Has to precede forgetLostReplies, which judges each awaited reply by the requests left in
    // the queue, and this call may empty that queue.
    forgetOrdersOfOthers(login.nroleid());
    AccountId_ = static_cast<uint64_t>(login.naccountid());
    loginGate(login.ssession());
    forgetLostReplies();
}

bool QXNet::keepsScreens() const {
    return ModelMgr::instance()->getUserInfo()->has_uidactor() && !isFullSync();
}

void QXNet::letIn() {
    // Cleared before recountPlayerData is called, which returns early while LoginToGateing_ is
    // set.
    const bool isBack = std::exchange(LoginToGateing_, false);
    GameGlobal::instance()->g_popDisconnDlg = false;
    // On a full login the wait for e_wait_conn is not ended here; only a player who keeps his
    // screens is let go on at once.
    if (!isBack || !keepsScreens()) return;
    // With the connection went what the gate had to say of the player.
    recountPlayerData();
    recvWaitMsg(e_wait_conn);
}

void QXNet::loginGate(const std::string& session) {
    // Set before the request is made, so that ordinary frames are already held back when the login
    // goes out.
    LoginToGateing_ = true;
    Rapid request;
    request.set_sessiondata(session);
    request.set_accountid(static_cast<int64_t>(AccountId_));
    request.set_mainversion(clientMainVersion);
    request.set_subversion(clientSubVersion);
    request.set_devversion(clientDevVersion);
    sendMessage(MessageId::Rapid, &request);
}

// What the last general has yet to send would be carried out, and paid, by this one.
void QXNet::forgetOrdersOfOthers(int roleId) {
    const int before = std::exchange(role_, roleId);
    // From role 7 to role 9 the queue is emptied. From nobody (-1) to 7 it is kept, as no other
    // role can have filled it.
    if (before == roleId || before == nobody) return;
    schedule_->clearSend();
    // clearSend took the waiting chat lines as well, so none is still to be sent and the whole
    // list of unanswered ones goes.
    QXChatNet::instance()->forgetUnanswered(0);
}

void QXNet::selectRole(int roleId) {
    forgetOrdersOfOthers(roleId);
    savedLogin().set_nroleid(roleId);
    SelectRole request;
    request.set_roleid(roleId);
    sendMessage(MessageId::SelectRole, &request);
}

void QXNet::syncPlayerData() {
    // Empties the models at once, unlike recountPlayerData, which leaves them filled for the
    // screens that stay open.
    ModelMgr::instance()->clear();
    sendMessage(MessageId::ResyncPlayer);
}

void QXNet::recountPlayerData() {
    // Set even without a connection, so that mayOrder refuses orders from now on; letIn calls this
    // method again once the gate is back.
    recounts_ = true;
    if (!connected_ || LoginToGateing_) return;  // the gate's return begins it
    // The models are told of the recount before anything is asked of the gate.
    recountGoods();
    ModelMgr::instance()->getMissionMgr()->recount();
    ModelMgr::instance()->getMailMgr()->recount();
    // Behind all that waits to be sent: the answers are the last word on it.
    const SendOptions last{Await::never, {}, Road::Ordinary};
    askForLearnedSkills(last);
    questions_.askAgain();
    sendMessage(MessageId::ResyncPlayer, nullptr, last);
}

void QXNet::logoutGate() {
    LoginToGateing_ = true;
    // Set directly, so the models are not cleared here as setReconnTypeForChangeServer would do.
    // From now on isFullSync is true and keepsScreens false.
    reconnType_ = LOGIN_AGAIN;
    RoleLogout request;
    request.set_roleid(savedLogin().nroleid());
    engine::log("CLIENT_COMMON_SEND_MSG_0_CHANEL(msg,CLIENT_MSG_LOGOUT_GATE)");
    sendMessage(MessageId::RoleLogout, &request);
}

void QXNet::getStagePassID(int mode, int instance, int type) {
    ActorPassIDReq request;
    request.set_ntype(type);
    request.set_linstanceid(instance);
    request.set_lmode(mode);
    sendMessage(MessageId::ActorPassIDReq, &request);
}

void QXNet::sendClientLogRecordReq(int mainStep, int subStep) {
    ClientLogRecordReq record;
    record.set_mainstep(mainStep);
    record.set_substep(subStep);
    sendMessage(MessageId::RecordProgress, &record);
}
