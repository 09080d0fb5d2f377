/*
 * Keeps the one Application and passes the shell's calls on to it and to the director; starting,
 * stopping and moving to or from the background do nothing when that state is already reached.
 */
#include "engine/app/application.h"

#include "engine/app/director.h"
#include "engine/app/input.h"
#include "engine/base/clock.h"

namespace engine {
namespace {

// Only its shell ends it: exit() may come in the middle of a frame, as when the display is lost.
std::unique_ptr<Application>& application = *new std::unique_ptr<Application>;
bool inBackground = false, framesDrawn = true;

}  // namespace

void startApplication(int width, int height) {
    if (application) return;
    // Comes first, so that the game finds the frame size when it sets up its design.
    director().view().setFrameSize({static_cast<float>(width), static_cast<float>(height)});
    application = createApplication();
    if (!application->launchFinished()) director().end();
}

void setFramesDrawn(bool drawn) { framesDrawn = drawn; }

void runFrame() {
    const float step = clock().frameStep();
    if (framesDrawn) return director().mainLoop(step);
    director().advance(step);
    // mainLoop() does this itself, advance() does not.
    releaseFrameObjects();
}

void sendToBackground() {
    if (!application || inBackground) return;
    inBackground = true;
    // Whoever holds a touch hears of its end before the game is told of the background.
    cancelFingers();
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
