#pragma once
// The game as its shell sees it: launched once, then frames, sent to the background and brought back.

#include <memory>

namespace engine {

class Application {
  public:
    virtual ~Application() = default;
    // Sets up the director and runs the first scene. False ends the game.
    virtual bool launchFinished() = 0;
    virtual void enteredBackground() = 0;
    virtual void enteringForeground() = 0;
};

// Defined by the game.
std::unique_ptr<Application> createApplication();

// What a shell calls, all on the thread that owns the GL context. Starting again, as after the surface was
// made anew, changes nothing.
void startApplication(int width, int height);
void runFrame();
// Without them frames only move the game, which is much faster.
void setFramesDrawn(bool drawn);
void sendToBackground();
void bringToForeground();
void stopApplication();

}  // namespace engine
