#pragma once
// Greets a player whose account is logged in, and enters the game on the server played last.

#include "Classes/UI/components/qx_scene.h"

class HadLogin : public QXScene {
  public:
    // In place of the running scene.
    static void show();
    bool initQXScene() override;
};

class HadLoginLayer : public engine::Layer {
  public:
    static HadLoginLayer* create() { return engine::make<HadLoginLayer>(); }
    bool init() override;

  private:
    static int chooseRecommandServer();
    static void setServerIp();
    static void setRoleInfo();
    static void enter();
};
