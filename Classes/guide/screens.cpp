#include "Classes/app/screens.h"
#include "Classes/config/qx_config.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "Classes/guide/qx2_guide_start_talk_layer.h"
#include "Classes/guide/steps/lesson.h"
#include "Classes/guide/steps/qx_start_cg_layer.h"
#include "Classes/util/front.h"
#include "engine/app/director.h"

namespace {

// Over the running scene: the first tutorial's lesson that a flag stands for, or one by its name.
void openLesson(const engine::ScreenArguments& arguments) {
    const engine::ScriptValue& which = engine::argumentAt(arguments, 0);
    QXGuide::create()->open(engine::director().runningScene(),
                            which.text().empty() ? lessonOfFlag(which.integer()) : which.text());
}

}  // namespace

void addGuideScreens() {
    TouchGuard::set(QX2GuideManager::getInstance());
    engine::addScreen(screens::openingTalk, [](const engine::ScreenArguments&) {
        engine::director().replaceScene(QX2GuideStartTalkLayer::createScene());
    });
    engine::addScreen("QXGuide", openLesson);
    // No screen: scripted play turns the first tutorial on, once the player has logged in.
    engine::addScreen("GuideOpen",
                      [](const engine::ScreenArguments&) { QXConfig::instance()->setGuideOpen(true); });
    engine::addScreen("QXStartCGScene", [](const engine::ScreenArguments&) {
        engine::director().replaceScene(QXStartCGLayer::createScene());
    });
}
