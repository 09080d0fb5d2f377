#include "engine/app/application.h"

#include "engine/app/director.h"
#include "engine/base/clock.h"

namespace engine {
namespace {

std::unique_ptr<Application> application;
bool inBackground = false;

}  // namespace

void startApplication(int width, int height) {
    if (application) return;
    director().view().setFrameSize({static_cast<float>(width), static_cast<float>(height)});
    application = createApplication();
    if (!application->launchFinished()) director().end();
}

void runFrame() {
    director().mainLoop(clock().frameStep());
}

void sendToBackground() {
    if (!application || inBackground) return;
    inBackground = true;
    application->enteredBackground();
}

void bringToForeground() {
    if (!application || !inBackground) return;
    inBackground = false;
    application->enteringForeground();
}

void stopApplication() {
    if (!application) return;
    director().shutDown();
    application.reset();
    inBackground = false;
}

}  // namespace engine
