/*
 * Sends the questions of the account login: server list, account login, role list and new role.
 * dirLoginAccount() picks the step from what is already known, and the replies, taken in by
 * AccountResp, lead back here as long as the automatic flag is set. Login() may turn aside to the
 * partner's own login view, in which case no request goes out.
 */
#include "Classes/net/account_req.h"

#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/server_list.h"
#include "Classes/model/user_model.h"
#include "Classes/net/net_recv_schedule.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/send.h"
#include "Classes/platform/wyx_plat_form_adapter.h"
#include "Classes/proto/Account.pb.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "engine/base/log.h"
#include "engine/base/notices.h"
#include "engine/base/scheduler.h"

namespace {

constexpr int platformWithOwnLogin = 13;  // nothing can be sent before it has answered

void showPartnerLogin() {
    QXNet::instance()->setNetStep(QXNet::WAIT);
    QXNet::instance()->setWebViewLogin(true);
    platform().showPartnerLoginView();
}

LoginServer describeDevice() {
    LoginServer login;
    login.set_device(GameGlobal::instance()->getSystemInfo());
    bool isHardwareAddress = false;
    const std::string advertising = platform().getADid(isHardwareAddress);
    // getADid() reports through its argument which kind of identifier it returned, so just one of
    // the two fields is filled.
    isHardwareAddress ? login.set_mac(advertising) : login.set_idfa(advertising);
    login.set_desc(platform().getUDID());
    login.set_bakdesc(platform().keyChainStringForKey("OPENUDID_DEVICE_ID"));
    login.set_appid(platform().getAppId());
    login.set_uin(platform().getUni());
    return login;
}

// The caller returns at once and the question goes out a second later. Its reply calls
// dirLoginAccount() again if a server can be entered.
void askForServersSoon() {
    constexpr float pause = 1;
    engine::scheduler().scheduleOnce(&QXNet::instance()->schedule(), "server list", pause,
                                     [](float) { AccountReq::getserverInfo(); });
}

}  // namespace

void AccountReq::dirLoginAccount() {
    engine::log("AccountReq::dirLoginAccount");
    // Set before any question goes out, because takeServers() and takeLogin() stop after storing
    // their answer when it is false.
    automatic_ = true;
    const auto& servers = ModelMgr::instance()->getServers()->servers();
    if (servers.empty()) return askForServersSoon();
    ClientUserModel& login = savedLogin();
    // The account login carries no server id, so with none chosen yet this step is simply skipped.
    if (login.nserverid() > 0) {
        const ServerInfo* server = findServer(login.nserverid());
        // The list held here may be out of date. A fresh one lets takeServers() decide whether the
        // saved server is really gone.
        if (!server) return getserverInfo();
        chooseServer(*server);
    }
    Login(login.nplatform(), login.stoken());
}

void AccountReq::getserverInfo() { sendMessage(MessageId::AskServers); }

void AccountReq::Login(int platformId, const std::string& token) {
    if (!platform().isPartnerTokenAvailable()) return showPartnerLogin();
    // Platform 13 with an empty token ends here without a request; another platform with an empty
    // token goes on.
    if (platformId == platformWithOwnLogin && token.empty()) return;
    engine::notices().post("NOTIFY_REMOVE_WEBVIEW");
    QXNet::instance()->setWebViewLogin(false);
    LoginServer request = describeDevice();
    request.set_platformid(platformId);
    request.set_token(token);
    sendMessage(MessageId::LoginServer, &request);
}

void AccountReq::getRoleInfo(uint64_t accountId, const std::string& session) {
    // takeLogin() accepts a login only with both values present, so lacking either there is
    // nothing to ask with.
    if (!accountId || session.empty()) return;
    // While an answer to the same question is awaited, a second one is not sent.
    if (QXNet::instance()->isWaitTheMsg(MessageId::QueryRolesRes))
        return engine::log("getRoleInfo by order!!!!");
    QueryRoles request;
    request.set_sessiondata(session);
    request.set_accountid(static_cast<int64_t>(accountId));
    sendMessage(MessageId::QueryRoles, &request, {Await::asUsual, accountId});
}

void AccountReq::createRole(uint64_t accountId, const std::string& session, const std::string& roleName,
                            int headIcon, int serverId, const std::string& inviteCode) {
    if (!accountId || session.empty()) return;
    CreateRole request;
    request.set_sessiondata(session);
    request.set_accountid(static_cast<int64_t>(accountId));
    request.set_rolename(roleName);
    request.set_headiconid(headIcon);
    request.set_servergroupid(serverId);
    request.set_invitcode(inviteCode);
    request.set_desc(platform().getUDID());
    QXNet* net = QXNet::instance();
    // QXNet gets its state and the request before the message is sent, so that both are in place
    // when the reply arrives.
    net->setLoginToGateing(false);
    net->setCreateRoleMsg(request);
    net->setReconnTypeForChangeServer(QXNet::LOGIN_AGAIN);
    sendMessage(MessageId::CreateRole, &request, {Await::asUsual, accountId});
}
