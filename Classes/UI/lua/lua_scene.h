#pragma once
// A screen that a downloaded script builds: the one that QXLuaCallCpp's run-active id names.

#include "Classes/UI/components/qx_scene.h"

class LuaScene : public QXScene {
  public:
    static LuaScene* create() { return newScene<LuaScene>(); }

    bool initQXScene() override;
    void onTranslationSceneEnter() override;
    void onTranslationSceneExit() override;
    void onEnter() override;
    void onEntered() override;

  private:
    void run();

    bool started_ = false;
};

// Also lets a script build something on a native screen: what the run-active id names. The player hears of a
// script that fails.
bool runScreenScript();

// What the servers have in store for whoever comes to the hub, unless it is still there.
void showHubPanel(engine::Node* hub);
