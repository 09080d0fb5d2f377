/*
 * Registers the hub's screens by name, so that other code can open them without knowing their
 * classes. The hub and the VIP screen replace the running scene, while the online rewards lie over
 * it.
 */
#include "Classes/app/screens.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/mainlayer/city_info.h"
#include "Classes/UI/mainlayer/main_layer_scene.h"
#include "Classes/UI/mainlayer/online_rewards.h"
#include "Classes/UI/mainlayer/vip_layer.h"
#include "engine/app/director.h"

void addHubScreens() {
    engine::addScreen(screens::hub, [](const engine::ScreenArguments& arguments) {
        // After a login the hub also opens the news and gets 5 frames before it; otherwise
        // neither.
        const bool afterLogin = engine::argumentAt(arguments, 0).truth();
        MainLayerScene::show(afterLogin, afterLogin ? 5 : 0);
    });
    addLoadedScreen("CityInfo", noPictures, [](const auto&) { return CityInfo::create(); });
    engine::addScreen(screens::vip, [](const engine::ScreenArguments&) {
        engine::director().replaceScene(engine::Scene::createWith(VIPLayer::create()));
    });
    engine::addScreen(screens::onlineRewards, [](const engine::ScreenArguments&) {
        constexpr int overHub = 2000;
        // As a child it leaves the scene beneath running, and can close by removing itself.
        engine::director().runningScene()->addChild(OnlineRewards::create(), overHub);
    });
}
