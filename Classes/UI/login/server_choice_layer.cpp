/*
 * Fetches servers and roles and turns a tap on either into a way into the game. Each reply ends in
 * listsChanged, where the derived screen redraws. A tap goes through _changeServer, which enters
 * at once or, while a role plays, waits until its logout has been sent. logoutPending_ and
 * nextRole_ carry the choice across that wait.
 */
#include "Classes/UI/login/server_choice_layer.h"

#include "Classes/UI/dialog/qx_dialog_tips.h"
#include "Classes/UI/login/config_loading_scene.h"
#include "Classes/UI/login/role_layer.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/server_list.h"
#include "Classes/model/user_model.h"
#include "Classes/net/account_req.h"
#include "Classes/net/net_recv_schedule.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/qx_net_call_back.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/util/front.h"
#include "engine/app/director.h"
#include "engine/base/log.h"
#include "engine/base/notices.h"
#include "engine/base/scheduler.h"

namespace {

// Long enough to read what went wrong, short enough to wait for a server to open.
constexpr float retrySeconds = 5;

}  // namespace

void ServerChoiceLayer::onEnter() {
    AccountScreen::onEnter();
    engine::notices().observe<MessageId>(this, "NOTIFY_SOCKET_MSG_SEND_OK", [this](const MessageId& sent) {
        // The notice comes for other sent messages too; only the logout matters here.
        if (sent == MessageId::RoleLogout) logoutGateOK();
    });
}

void ServerChoiceLayer::askForServers() { AccountReq::getserverInfo(); }

void ServerChoiceLayer::accountReplied(const Frame& reply) {
    if (reply.id == MessageId::Servers) serversArrived();
    if (reply.id == MessageId::QueryRolesRes) listsChanged();
}

void ServerChoiceLayer::serversArrived() {
    // The answer comes back to this method, so this repeats every 5 seconds until a server is
    // found.
    if (!findBestServer()) scheduleOnce("servers", retrySeconds, [this](float) { askForServers(); });
    if (isLoggedIn()) {
        AccountReq::getRoleInfo(QXNet::instance()->getAccountId(), savedLogin().ssession());
    } else {
        // Not at once: the login may just have been refused.
        engine::log("session empty");
        scheduleOnce("login", retrySeconds,
                     [](float) { QXNet::instance()->setReconnType(QXNet::LOGIN_AGAIN); });
    }
    // Shows the servers with the roles known so far; the reply to getRoleInfo redraws the list.
    listsChanged();
}

bool ServerChoiceLayer::isPlaying() { return QXNet::instance()->isConnected() && savedLogin().nroleid() > 0; }

void ServerChoiceLayer::serverItemClick(int serverId) {
    const ServerInfo* server = findServer(serverId);
    if (!isOpen(server)) return tellServerDown();
    chooseServer(*server);
    const RoleInfo* role = findRoleOn(serverId);
    // A role on the server is entered. Without one, a connected player passes 0, which leads to
    // making a role after the logout.
    if (role || isPlaying()) return _changeServer(role ? role->roleid() : 0);
    QXNet::instance()->setReconnType(QXNet::LOGIN_AGAIN);
}

void ServerChoiceLayer::roleHeadClick(int serverId, int roleId) {
    // The role's server is the current one and the user's data is there, so no server change is
    // needed: go home, or just connect again.
    if (serverId == savedLogin().nserverid() && ModelMgr::instance()->getUserInfo()->has_uidactor()) {
        if (QXNet::instance()->isConnected()) return goHome();
        QXNet::instance()->setReconnTypeForChangeServer(QXNet::LOGIN_AGAIN);
        return QXNet::instance()->setNetStep(QXNet::WANTED);
    }
    const ServerInfo* server = findServer(serverId);
    if (!isOpen(server)) return tellServerDown();
    chooseServer(*server);
    _changeServer(roleId);
}

void ServerChoiceLayer::_changeServer(int roleId) {
    if (!isPlaying()) return enterWith(roleId);
    // Both are set before the logout is asked for, so they are ready whenever its notice arrives.
    nextRole_ = roleId;
    logoutPending_ = true;
    QXNet::instance()->logoutGate();
}

void ServerChoiceLayer::logoutGateOK() {
    // Clears the flag as it reads it, so a logout that _changeServer did not start, or a second
    // notice, changes nothing.
    if (!std::exchange(logoutPending_, false)) return;
    // Must come before enterWith: loginGate wants a connection only if it finds the net in this
    // step.
    QXNet::instance()->setNetStep(QXNet::WAIT);
    enterWith(nextRole_);
}

void ServerChoiceLayer::enterWith(int roleId) {
    if (roleId > 0) return loginGate(roleId);
    engine::director().replaceScene(engine::Scene::createWith(RoleLayer::create()));
}

void ServerChoiceLayer::loginGate(int roleId) {
    if (roleId < 1) return;
    const RoleInfo* role = findRoleOn(savedLogin().nserverid());
    // The configuration has to be loaded first; the role is noted with chooseRole before this
    // screen goes.
    if (!GameGlobal::instance()->getVersionOK()) {
        chooseRole(role);
        return engine::director().replaceScene(ConfigLoadingScene::create());
    }
    QXNet* net = QXNet::instance();
    // Read before the calls below, so that it tells the step on entry. A net that is already busy
    // keeps its step.
    const bool idle = net->getNetStep() == QXNet::WAIT;
    net->schedule().clearSend();
    net->setReconnTypeForChangeServer(QXNet::LOGIN_AGAIN);
    savedLogin().set_nroleid(roleId);
    net->setConn(false);
    net->waitForMsg(QXNet::e_wait_conn);
    if (idle) net->setNetStep(QXNet::WANTED);
}

void ServerChoiceLayer::tellServerDown() { QXNetCallBack::gotoServerDownLayer("NET_SERVER_DOWN"); }
