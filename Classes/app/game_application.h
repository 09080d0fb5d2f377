#pragma once
// The game's life: what is set up at its launch, and what it does when the player leaves it for a while.

#include "engine/app/application.h"

class GameApplication : public engine::Application {
  public:
    ~GameApplication() override;
    bool launchFinished() override;
    void enteredBackground() override;
    void enteringForeground() override;
};
