#include "Classes/app/screens.h"

#include "Classes/UI/replay/qx_pvp_layer.h"
#include "Classes/net/frame.h"
#include "Classes/util/front.h"
#include "engine/app/director.h"

namespace {

// The record as it came, and where it leads back; as watchFight() tells it.
void openFight(const engine::ScreenArguments& arguments) {
    const auto record = readBody<PVPReplay>(engine::argumentAt(arguments, 0).text());
    const auto back = static_cast<REPLAY_CLOSEBACK>(engine::argumentAt(arguments, 1).integer());
    engine::Scene* scene = engine::Scene::createWith(QXPVPLayer::create(record, back));
    if (back == FIGHT_BACK_UNDERNEATH)
        engine::director().pushScene(scene);
    else
        engine::director().replaceScene(scene);
}

}  // namespace

void addReplay() { engine::addScreen(screens::fight, openFight); }
