/*
 * Brings the hub to the screen as a scene of its own. show wraps the new scene in a translation
 * scene with the background pictures and replaces the running one; initQXScene gives it the
 * MainLayer. On arrival onEntered drops the scenes below, opens the news if that was asked for,
 * and adds the hub panel.
 */
#include "Classes/UI/mainlayer/main_layer_scene.h"

#include "Classes/UI/components/qx_translation_scene.h"
#include "Classes/UI/lua/lua_scene.h"
#include "Classes/UI/mainlayer/main_layer.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "Classes/model/game_global.h"
#include "Classes/script/qx_lua_call_cpp.h"
#include "Classes/util/front.h"
#include "engine/app/director.h"
#include "engine/app/screens.h"
#include "engine/render/sprite.h"

bool MainLayerScene::initQXScene() {
    QXLuaCallCpp::setLuaUIIng(false);
    addChild(MainLayer::create());
    return true;
}

void MainLayerScene::onEntered() {
    engine::director().dropScenesBelow();
    // Lessons wait until the player has read the news.
    if (getNeedOpenBillboard() && QX2GuideManager::getInstance()->isGuideOver()) {
        // Cleared before the news opens, so that entering this scene again does not open it twice.
        // While the guide is not over, the wish is kept.
        setNeedOpenBillboard(false);
        engine::openScreen(screens::news);
    }
    QXScene::onEntered();
    showHubPanel(this);
    // When the hub itself said so, the live tutorial's overlay was not there yet.
    if (global().checkMainLayerState()) GameGlobal::postMainLayerStateOK();
}

void MainLayerScene::show(bool withBillboard, int framesBefore) {
    auto* hub = newScene<MainLayerScene>();
    hub->setNeedOpenBillboard(withBillboard);
    engine::director().replaceScene(
        QXTranslationScene::create(hub, engine::Sprite::create("ui/mainlayer/beijing.jpg"), framesBefore,
                                   "shipei/beijing_1.jpg", "shipei/beijing_2.jpg"));
}
