#include "Classes/UI/login/role_layer.h"

#include "Classes/UI/components/plain_page.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/user_model.h"
#include "Classes/net/account_req.h"
#include "Classes/proto/ClientUserModel.pb.h"

namespace {

void create() {
    constexpr int firstHead = 1;
    const ClientUserModel& login = *ModelMgr::instance()->getUserModel()->getClientUserModel();
    AccountReq::createRole(static_cast<uint64_t>(login.naccountid()), login.ssession(),
                           "Rider " + std::to_string(login.naccountid()), firstHead, login.nserverid(), {});
}

}  // namespace

bool RoleLayer::init() {
    GameGlobal::instance()->setInCreateRole(true);
    addPlainPage(this, {"ui/login/hadlogin/fuwuqi_bg.jpg", "A new general", "Create a role", ::create});
    return true;
}
