#pragma once
// The pause menu: go on, begin again, leave, sounds, and how the field fills the screen.

#include "Classes/battle/control/info_layers.h"

class GameMenu : public BattlePauseLayer {
  public:
    static GameMenu* create() { return engine::make<GameMenu>(); }
    bool init() override;

    // The check mark goes to it; it counts from the next battle on.
    void setPVEResolutionPolicy(int policy);

  private:
    enum Page { mainPage, settingsPage, viewPage, pages };
    void addMain();
    void addSettings();
    void addView();
    void show(Page page);

    void askRestart();
    void askQuit();
    void applyView();
    static void restart();

    engine::Node* pages_[pages] = {};
    engine::Node* check_ = nullptr;
    int policy_ = 0;
};
