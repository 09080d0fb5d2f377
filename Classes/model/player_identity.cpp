/*
 * Collects who is playing, and on which server, from the saved login, the role list and the
 * player's attributes, and raises it as analytics records. raiseReturningPlayer checks that the
 * data is complete and then calls raisePlayerIdentity, which adds the level to what
 * raiseRoleIdentity sends. Both the check and the sending find the role through findRole.
 */
#include "Classes/model/player_identity.h"

#include "Classes/model/model_mgr.h"
#include "Classes/model/server_list.h"
#include "Classes/model/user_model.h"
#include "Classes/net/qx_net.h"
#include "Classes/proto/Account.pb.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/proto/ServerConfigModel.pb.h"
#include "Classes/util/qx_sig_slot.h"

namespace {

struct Role {
    std::string name;
    int head = 0;
};

std::string serverName(int id) {
    const ServerInfo* server = findServer(id);
    return server ? server->name() : std::string();
}

// Looks for the role by id in the list from the server, then falls back on the role creation
// message. The result may be empty, which raiseReturningPlayer tests for and raiseRoleIdentity
// does not.
Role findRole(const ClientUserModel& login) {
    Role role;
    for (const RoleInfo& known : ModelMgr::instance()->getQueryRolesRes()->roles()) {
        if (known.roleid() != login.nroleid()) continue;
        role = {known.rolename(), known.headiconid()};
        break;
    }
    if (!role.name.empty() || !QXNet::exists()) return role;
    // One that was just made is not in the list yet.
    const CreateRole& made = QXNet::instance()->getCreateRoleMsg();
    // The creation message has no role id to compare here, so the server decides: if it is for
    // another one, the role found so far is returned, without a name.
    return made.servergroupid() == login.nserverid() ? Role{made.rolename(), made.headiconid()} : role;
}

const std::string& accountServer() { return ModelMgr::instance()->getServerConfigModel()->saccountaddress(); }

}  // namespace

void raiseRoleIdentity() {
    constexpr int firstHead = 1;
    const ClientUserModel& login = savedLogin();
    const Role role = findRole(login);
    // The account server is put in front because a role id alone need not be unique across account
    // servers; role 42 is sent as the address, an underscore and 42.
    raiseAnalytics(AnalyticsRecord::role, {accountServer() + "_" + std::to_string(login.nroleid())});
    raiseAnalytics(AnalyticsRecord::serverName, {serverName(login.nserverid())});
    raiseAnalytics(AnalyticsRecord::roleName, {role.name});
    // A head of 0 means none is known and is sent as 1.
    raiseAnalytics(AnalyticsRecord::head, {std::to_string(role.head ? role.head : firstHead)});
    raiseAnalytics(AnalyticsRecord::platform, {std::to_string(login.nplatform())});
}

void raisePlayerIdentity() {
    raiseRoleIdentity();
    raiseAnalytics(AnalyticsRecord::level, {std::to_string(attribute(ACTOR_PROP_LEVEL))});
}

void raiseReturningPlayer() {
    const ClientUserModel& login = savedLogin();
    const bool inGame = ModelMgr::instance()->getUserInfo()->has_uidactor();
    // Without an actor, an account id or the account server's address the records would be
    // incomplete, so nothing at all is raised.
    if (!inGame || !login.naccountid() || accountServer().empty()) return;
    const Role role = findRole(login);
    // Stricter than raiseRoleIdentity: a head of 0 stops the report here instead of being replaced
    // by 1.
    if (!serverName(login.nserverid()).empty() && !role.name.empty() && role.head > 0) raisePlayerIdentity();
}
