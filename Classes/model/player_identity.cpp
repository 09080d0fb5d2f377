#include "Classes/model/player_identity.h"

#include <algorithm>

#include "Classes/model/model_mgr.h"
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
    for (const auto& server : ModelMgr::instance()->getServers()->servers())
        if (server.id() == id) return server.name();
    return {};
}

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
    return made.servergroupid() == login.nserverid() ? Role{made.rolename(), made.headiconid()} : role;
}

}  // namespace

void raisePlayerIdentity() {
    const ModelMgr* models = ModelMgr::instance();
    const ClientUserModel& login = *models->getUserModel()->getClientUserModel();
    const std::string& account = models->getServerConfigModel()->saccountaddress();
    if (!models->getUserInfo()->has_uidactor() || !login.naccountid() || account.empty()) return;
    const std::string server = serverName(login.nserverid());
    const Role role = findRole(login);
    if (server.empty() || role.name.empty() || role.head <= 0) return;
    raiseAnalytics(AnalyticsRecord::role, {account + "_" + std::to_string(login.nroleid())});
    raiseAnalytics(AnalyticsRecord::serverName, {server});
    raiseAnalytics(AnalyticsRecord::roleName, {role.name});
    raiseAnalytics(AnalyticsRecord::head, {std::to_string(role.head)});
    raiseAnalytics(AnalyticsRecord::platform, {std::to_string(login.nplatform())});
    raiseAnalytics(AnalyticsRecord::level, {std::to_string(models->getUserInfoByKey(ACTOR_PROP_LEVEL))});
}
