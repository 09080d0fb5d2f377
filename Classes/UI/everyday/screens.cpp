#include "Classes/app/screens.h"

#include "Classes/UI/components/loading_ui.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/everyday/billboard_layer.h"
#include "Classes/UI/everyday/everyday_layer.h"
#include "engine/app/director.h"

namespace {

void openBillboard(const engine::ScreenArguments&) {
    constexpr unsigned pictures = 21188;
    constexpr int aboveEverything = 2147483647;
    engine::Scene* scene = engine::director().runningScene();
    if (!scene) return;
    const auto show = [scene] { scene->addChild(BillboardLayer::create(), aboveEverything); };
    whenLoaded(scene, {pictures}, show, LoadingUI::ShowType::spinner);
}

}  // namespace

void addEverydayScreens() {
    const auto noPictures = [] { return std::vector<unsigned>(); };
    addLoadedScreen("QXEveryDayLayer", noPictures, [](const auto&) { return QXEveryDayLayer::create(); });
    addLoadedScreen("QXHelpLayer", noPictures, [](const auto&) { return QXHelpLayer::create(); });
    engine::addScreen("BillboardLayer", openBillboard);
}
