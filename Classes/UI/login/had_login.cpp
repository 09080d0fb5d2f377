#include "Classes/UI/login/had_login.h"

#include "Classes/UI/components/plain_page.h"
#include "Classes/UI/components/qx_translation_scene.h"
#include "Classes/UI/login/config_loading_scene.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/user_model.h"
#include "Classes/net/account_req.h"
#include "Classes/net/qx_net_call_back.h"
#include "Classes/proto/Account.pb.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "Classes/util/text.h"
#include "engine/app/director.h"
#include "engine/render/sprite.h"

namespace {

constexpr char picture[] = "ui/login/hadlogin/fuwuqi_bg.jpg";
enum ServerState { serverOpen = 1, serverRecommended = 8 };

ClientUserModel& login() { return *ModelMgr::instance()->getUserModel()->getClientUserModel(); }

const ServerInfo* findServer(int id) {
    for (const ServerInfo& server : ModelMgr::instance()->getServers()->servers())
        if (server.id() == id) return &server;
    return nullptr;
}

}  // namespace

void HadLogin::show() {
    engine::director().replaceScene(
        QXTranslationScene::create(newScene<HadLogin>(), engine::Sprite::create(picture), 0));
}

bool HadLogin::initQXScene() {
    addChild(HadLoginLayer::create());
    return true;
}

bool HadLoginLayer::init() {
    AccountReq::setACCOUNT_REQ_STEP(false);
    const ServerInfo* server =
        findServer(login().nserverid() > 0 ? login().nserverid() : chooseRecommandServer());
    addPlainPage(this, {picture, server ? server->name() : "No server is open", "Enter the game", enter});
    return true;
}

// The first recommended one, else the last that is open.
int HadLoginLayer::chooseRecommandServer() {
    int chosen = 0;
    for (const ServerInfo& server : ModelMgr::instance()->getServers()->servers()) {
        if (server.id() <= 0 || !(server.state() & serverOpen)) continue;
        chosen = server.id();
        if (server.state() & serverRecommended) break;
    }
    login().set_nserverid(chosen);
    setServerIp();
    ModelMgr::instance()->getUserModel()->saveInfo();
    return chosen;
}

void HadLoginLayer::setServerIp() {
    const ServerInfo* server = findServer(login().nserverid());
    if (!server) return;
    int port = 0;
    login().set_sip(getGateConnInfo(server->ip(), port));
    login().set_nport(port);
}

void HadLoginLayer::setRoleInfo() {
    login().set_nroleid(0);
    for (const RoleInfo& role : ModelMgr::instance()->getQueryRolesRes()->roles()) {
        if (role.servergroupid() != login().nserverid()) continue;
        login().set_srolename(role.rolename());
        login().set_nheadid(role.headiconid());
        login().set_nlevel(role.rolelevel());
        login().set_nroleid(role.roleid());
        return;
    }
}

void HadLoginLayer::enter() {
    if (!findServer(login().nserverid())) return QXNetCallBack::gotoServerDownLayer();
    setServerIp();
    setRoleInfo();
    engine::director().replaceScene(ConfigLoadingScene::create());
}
