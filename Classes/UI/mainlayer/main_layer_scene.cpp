#include "Classes/UI/mainlayer/main_layer_scene.h"

#include "Classes/UI/components/plain_page.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/effects/qx_effect_manager.h"
#include "Classes/model/model_mgr.h"
#include "Classes/platform/wyx_plat_form_adapter.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/util/front.h"
#include "engine/app/director.h"

bool MainLayerScene::initQXScene() {
    constexpr float belowMiddle = 20;
    const ModelMgr* models = ModelMgr::instance();
    const engine::Size window = engine::director().windowSize();
    addPlainPage(this, {"ui/mainlayer/beijing.jpg", models->getUserInfo()->actorname(), {}, {}});
    addText(this,
            gameText("UI_0040") + " " + std::to_string(models->getUserInfoByKey(ACTOR_PROP_LEVEL)) + "     " +
                gameText("COIN") + " " + std::to_string(models->getUserInfoByKey(ACTOR_PROP_COINS)),
            {window.width / 2, window.height / 2 - belowMiddle}, {28});
    addButton(this, {"ui/mainlayer/buzhen.png", {window.width / 2, window.height / 4}},
              [] { engine::openScreen(screens::lineUp); });
    return true;
}

void MainLayerScene::onEntered() {
    QXScene::onEntered();
    Wyx::WyxPlatFormAdapter::initSingleton()->onSceneInit("MainLayer");
    // Whatever was gained in battle is told here.
    effects().setReceiveEffectType(EFFECT_ALL);
    effects().openEffect(EFFECT_ALL);
    effects().play();
}

void MainLayerScene::onLeave() {
    Wyx::WyxPlatFormAdapter::initSingleton()->popAdapterViewStack();
    QXScene::onLeave();
}
