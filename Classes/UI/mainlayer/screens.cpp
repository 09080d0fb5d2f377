#include "Classes/app/screens.h"

#include "Classes/UI/mainlayer/main_layer_scene.h"
#include "Classes/UI/mainlayer/vip_layer.h"
#include "Classes/util/front.h"
#include "engine/app/director.h"

void addHubScreens() {
    // From the login; screens that lead home call it themselves.
    engine::addScreen(screens::hub, [](const engine::ScreenArguments&) {
        constexpr int framesToWait = 5;
        MainLayerScene::show(true, framesToWait);
    });
    engine::addScreen("VIPLayer", [](const engine::ScreenArguments&) {
        engine::director().replaceScene(engine::Scene::createWith(VIPLayer::create()));
    });
}
