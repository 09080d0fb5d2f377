/*
 * Takes the account server's replies from the short connection's notices, stores what they tell,
 * and chooses the next step. The automatic login goes from server list to account login to role
 * list, and ends by setting the net step to WANTED. Without the automatic flag, a server list or a
 * granted login only updates what is known. A newly created role goes its own way: its id is
 * saved, the gate status is set, and the role list is fetched once more.
 */
#include "Classes/net/account_resp.h"

#include "Classes/config/txt_config.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/player_identity.h"
#include "Classes/model/server_list.h"
#include "Classes/model/user_model.h"
#include "Classes/net/account_req.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/qx_net_call_back.h"
#include "Classes/net/short_conn_mgr.h"
#include "Classes/platform/wyx_plat_form_adapter.h"
#include "Classes/proto/Account.pb.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/text.h"
#include "engine/app/message_box.h"
#include "engine/base/log.h"
#include "engine/base/notices.h"
#include "engine/base/scheduler.h"

namespace {

enum AccountResult { granted = 1, alreadyLoggedIn = 11, tokenRefused = 12, sessionTooOld = 18 };

// The code alone is not enough: without an account id and session data, getRoleInfo() would return
// without asking.
bool isLoggedIn(const LoginServerAws& result) {
    return (result.rescode() == granted || result.rescode() == alreadyLoggedIn) && result.accountid() &&
           !result.sessiondata().empty();
}

// Written out at once. An init() that reads this record finds server 0 and drops account and role
// too.
void forgetServer() {
    savedLogin().set_nserverid(0);
    user().saveInfo();
}

void loginFailed(int code) {
    constexpr char text[] = "NET_AC_LOGIN_FAIL";
    // During the automatic login the text goes to leaveWith() and the code is not raised;
    // otherwise the player gets the box and the code.
    if (AccountReq::getACCOUNT_REQ_STEP()) return QXNetCallBack::leaveWith(text);
    engine::showMessageBox(gameText(text));
    raiseResultCode(code);
}

}  // namespace

AccountResp::AccountResp() {
    engine::notices().observe<ShortResp>(this, "NOTIFY_SHORT_CONN_SOCKET_MSG",
                                         [this](const ShortResp& reply) { takeReply(reply); });
}

void AccountResp::takeReply(const ShortResp& reply) {
    if (reply.failed) return;
    const std::string& payload = reply.frame.payload;
    switch (reply.frame.id) {
        case MessageId::Servers:
            return takeServers(readBody<Servers>(payload));
        case MessageId::LoginServerAws:
            return takeLogin(readBody<LoginServerAws>(payload));
        case MessageId::QueryRolesRes:
            return takeRoles(readBody<QueryRolesRes>(payload));
        case MessageId::CreateRoleRes:
            return takeNewRole(readBody<CreateRoleRes>(payload));
        default:
            return;
    }
}

void AccountResp::takeServers(const Servers& servers) {
    *ModelMgr::instance()->getServers() = servers;
    // Read before the flag may be cleared below, since the steps after that still depend on how
    // this reply was asked for.
    const bool automatic = AccountReq::getACCOUNT_REQ_STEP();
    const int chosen = savedLogin().nserverid();
    // Without a saved server, the best one only shows whether there is one to enter. It is not
    // chosen here.
    const ServerInfo* server = chosen > 0 ? findServer(chosen) : findBestServer();
    const bool canEnter = isOpen(server);
    // A saved server that is missing or not open ends the automatic run.
    if (!canEnter && chosen > 0) AccountReq::setACCOUNT_REQ_STEP(false);
    if (canEnter && chosen > 0) chooseServer(*server);
    if (!automatic) return;
    if (canEnter) return AccountReq::dirLoginAccount();
    // One that only rests is where the player wants to go next time.
    if (chosen > 0 && !server) forgetServer();
    // A server that is listed but not open brings the text; without any server there is none.
    QXNetCallBack::gotoServerDownLayer(server ? "NET_SERVER_DOWN" : nullptr);
}

void AccountResp::takeLogin(const LoginServerAws& result) {
    if (result.rescode() == tokenRefused) {
        if (!savedLogin().nplatform()) return;
        engine::log("error login showloginview");
        QXNet::instance()->setWebViewLogin(true);
        return platform().showPartnerLoginView();
    }
    if (!isLoggedIn(result)) return loginFailed(result.rescode());

    const auto account = static_cast<uint64_t>(result.accountid());
    // Roles of another account must not count for this one. The comparison needs the old id, so it
    // comes before setAccountId().
    if (account != QXNet::instance()->getAccountId()) ModelMgr::instance()->getQueryRolesRes()->Clear();
    QXNet::instance()->setAccountId(account);
    savedLogin().set_naccountid(result.accountid());
    savedLogin().set_ssession(result.sessiondata());
    if (!AccountReq::getACCOUNT_REQ_STEP()) return;
    // Role 7 with an empty list still asks for the roles; only a saved role together with a known
    // list skips the question.
    if (savedLogin().nroleid() < 1 || ModelMgr::instance()->getQueryRolesRes()->roles().empty())
        AccountReq::getRoleInfo(account, result.sessiondata());
    else
        QXNet::instance()->setNetStep(QXNet::WANTED);
}

void AccountResp::takeRoles(const QueryRolesRes& roles) {
    // Reads and clears the mark in one step, so it covers this one reply whatever its code.
    const bool enteringAlready = std::exchange(createdRole_, false);
    // After a role was created, an old session does not start a new login. The code is raised
    // below and the entry already under way goes on.
    if (roles.rescode() == sessionTooOld && !enteringAlready) return sessionExpired();
    if (roles.rescode() == granted) {
        *ModelMgr::instance()->getQueryRolesRes() = roles;
        expired_ = 0;
        pause_.reset();
    } else {
        raiseResultCode(roles.rescode());  // says nothing of the roles: those known still count
    }
    // A new role is left alone here, because takeNewRole() has already called setGateStatusImp().
    if (!enteringAlready && AccountReq::getACCOUNT_REQ_STEP()) QXNet::instance()->setNetStep(QXNet::WANTED);
}

// Whoever is on a screen is told why he leaves it. A start tries some times before it bothers the player.
void AccountResp::sessionExpired() {
    constexpr int silentTries = 4;
    constexpr char text[] = "AC_ACTORDB";
    savedLogin().set_ssession("");
    const bool automatic = AccountReq::getACCOUNT_REQ_STEP();
    // Expiries 1 to 3 in a row are retried silently, the 4th leaves with the text and schedules no
    // login, and 5 to 7 are silent again. Only a granted role list sets the count back to 0.
    // Outside the automatic login the count does not move.
    if (automatic && ++expired_ % silentTries == 0) return QXNetCallBack::leaveWith(text);
    if (!automatic) engine::showMessageBox(gameText(text));
    engine::scheduler().scheduleOnce(this, "login", pause_.next(),
                                     [](float) { QXNet::instance()->setReconnType(QXNet::LOGIN_AGAIN); });
}

void AccountResp::takeNewRole(const CreateRoleRes& result) {
    GameGlobal::instance()->setInGame(false);
    if (result.rescode() == sessionTooOld) return sessionExpired();
    if (result.rescode() != granted) {
        raiseResultCode(result.rescode());
        return;
    }
    QXNet* net = QXNet::instance();
    engine::logf("Role id = %d, ERROR_CODE_NO_ERROR", result.roleid());
    savedLogin().set_nroleid(result.roleid());
    user().saveInfo();
    // Below 1 there is no role to enter with, so the login begins again.
    if (result.roleid() < 1) return net->setReconnType(QXNet::LOGIN_AGAIN);
    raiseRoleIdentity();
    net->setGateStatusImp();
    // Set before the question, so that takeRoles() treats the answer as an update and not as a
    // step of the login.
    createdRole_ = true;
    AccountReq::getRoleInfo(net->getAccountId(), savedLogin().ssession());
}
