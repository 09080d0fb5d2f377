#include "Classes/app/game_application.h"

#include "Classes/app/opening_scene.h"
#include "engine/app/director.h"

namespace {

constexpr engine::Size design{1024, 768};
constexpr float frameInterval = 1.0f / 30;

}  // namespace

bool GameApplication::launchFinished() {
    engine::director().setDesign(design, engine::ResolutionPolicy::showAll);
    engine::director().setFrameInterval(frameInterval);
    engine::director().runScene(OpeningScene::create());
    return true;
}

void GameApplication::enteredBackground() {
    engine::director().stopAnimation();
    engine::director().purgeCaches();
}

void GameApplication::enteringForeground() { engine::director().startAnimation(); }

std::unique_ptr<engine::Application> engine::createApplication() {
    return std::make_unique<GameApplication>();
}
