/*
 * Answers questions about servers and roles from the replies kept in ModelMgr, and writes the
 * chosen server and role into the saved login. Nothing is cached here: a lookup walks the current
 * lists and returns a pointer into them, so the result holds only while those messages stay
 * unchanged.
 */
#include "Classes/model/server_list.h"

#include <algorithm>

#include "Classes/model/model_mgr.h"
#include "Classes/model/user_model.h"
#include "Classes/proto/Account.pb.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/text.h"

namespace {

// Bits that may be combined in a server's state: 17 is open and full at once.
enum ServerState { open = 1, quiet = 2, busy = 4, recommended = 8, full = 16 };

// Of several marks, the last one here shows.
constexpr struct {
    ServerState state;
    const char* icon;
} icons[] = {{quiet, "state1"}, {busy, "state2"}, {full, "state3"}, {recommended, "tuijian_icon"}};

const auto& servers() { return ModelMgr::instance()->getServers()->servers(); }

}  // namespace

ClientUserModel& savedLogin() { return *ModelMgr::instance()->getUserModel()->getClientUserModel(); }

const ServerInfo* findServer(int id) {
    const auto found = std::find_if(servers().begin(), servers().end(),
                                    [id](const ServerInfo& server) { return server.id() == id; });
    return found == servers().end() ? nullptr : &*found;
}

// An entry with role id 0 does not count as a role.
const RoleInfo* findRoleOn(int serverId) {
    for (const RoleInfo& role : ModelMgr::instance()->getQueryRolesRes()->roles())
        if (role.servergroupid() == serverId && role.roleid() > 0) return &role;
    return nullptr;
}

bool areRolesKnown() { return succeeded(*ModelMgr::instance()->getQueryRolesRes()); }

// The first pass lets a role win over a recommendation. In the second, best moves on to each open
// server with a positive id, so it ends on the last one unless a recommended one stops the loop.
const ServerInfo* findBestServer() {
    for (const ServerInfo& server : servers())
        if (isOpen(&server) && findRoleOn(server.id())) return &server;
    const ServerInfo* best = nullptr;
    for (const ServerInfo& server : servers()) {
        if (server.id() <= 0 || !isOpen(&server)) continue;
        best = &server;
        if (server.state() & recommended) break;
    }
    return best;
}

bool isOpen(const ServerInfo* server) { return server && (server->state() & open); }

// State 13 (open, busy, recommended) first takes state2, then tuijian_icon; state 12 lacks the
// open bit and gives state0.
std::string serverIcon(const ServerInfo* server) {
    std::string icon = "state1";
    for (const auto& mark : icons)
        if (server && (server->state() & mark.state)) icon = mark.icon;
    return "ui/login/server/" + (isOpen(server) ? icon : "state0") + ".png";
}

void chooseServer(const ServerInfo& server) {
    int port = 0;
    savedLogin().set_nserverid(server.id());
    savedLogin().set_sip(getGateConnInfo(server.ip(), port));
    savedLogin().set_nport(port);
}

// Null resets the id alone; name, head and level of an earlier choice stay, so a role id of 0 is
// what tells that there is none.
void chooseRole(const RoleInfo* role) {
    savedLogin().set_nroleid(role ? role->roleid() : 0);
    if (!role) return;
    savedLogin().set_srolename(role->rolename());
    savedLogin().set_nheadid(role->headiconid());
    savedLogin().set_nlevel(role->rolelevel());
}
