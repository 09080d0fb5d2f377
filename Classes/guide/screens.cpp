#include "Classes/app/screens.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "Classes/guide/qx2_guide_start_talk_layer.h"
#include "Classes/util/front.h"
#include "engine/app/director.h"

void addGuideScreens() {
    TouchGuard::set(QX2GuideManager::getInstance());
    engine::addScreen(screens::openingTalk, [](const engine::ScreenArguments&) {
        engine::director().replaceScene(QX2GuideStartTalkLayer::createScene());
    });
}
