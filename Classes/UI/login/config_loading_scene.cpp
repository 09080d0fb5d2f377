#include "Classes/UI/login/config_loading_scene.h"

#include "Classes/UI/components/plain_page.h"
#include "Classes/UI/login/role_layer.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/user_model.h"
#include "Classes/net/qx_net.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "engine/app/director.h"

bool ConfigLoadingScene::init() {
    addPlainPage(this, {"ui/loading/loading_01.jpg", "Loading ...", {}, {}});
    return true;
}

void ConfigLoadingScene::onEntered() {
    Scene::onEntered();
    GameGlobal::instance()->setVersionOK(true);
    if (ModelMgr::instance()->getUserModel()->getClientUserModel()->nroleid() > 0)
        QXNet::instance()->setGateStatusImp();
    else
        engine::director().replaceScene(engine::Scene::createWith(RoleLayer::create()));
}
