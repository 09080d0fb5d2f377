#include "Classes/app/screens.h"

#include "Classes/UI/components/qx_translation_scene.h"
#include "Classes/UI/mainlayer/main_layer_scene.h"
#include "Classes/UI/mainlayer/qx_rmb_exchange_layer.h"
#include "Classes/util/front.h"
#include "engine/app/director.h"
#include "engine/render/sprite.h"

namespace {

constexpr int abovePanels = 2000;

void openHub(const engine::ScreenArguments&) {
    constexpr int framesToWait = 5;
    auto* hub = newScene<MainLayerScene>();
    hub->setNeedOpenBillboard(true);
    engine::director().replaceScene(
        QXTranslationScene::create(hub, engine::Sprite::create("ui/mainlayer/beijing.jpg"), framesToWait,
                                   "shipei/beijing_1.jpg", "shipei/beijing_2.jpg"));
}

// Replies may come before the first scene.
void openExchange(const engine::ScreenArguments& arguments) {
    engine::Scene* scene = engine::director().runningScene();
    if (!scene) return;
    const auto kind = static_cast<RMBEXCHANGETYPE>(engine::argumentAt(arguments, 0).integer());
    if (kind == EXCHANGE_RMB)
        QXRMBExchangeLayer::rmbExchangeLayer(scene);
    else
        scene->addChild(QXRMBExchangeLayer::create(kind), abovePanels);
}

}  // namespace

void addHubScreens() {
    engine::addScreen(screens::hub, openHub);
    engine::addScreen(screens::currencyExchange, openExchange);
}
