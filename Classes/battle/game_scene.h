#pragma once
// The battle.

#include "engine/scene/layer.h"

class GameScene : public engine::Scene {
  public:
    // Of the stage that has been prepared.
    static GameScene* CreateWithLevel() { return engine::make<GameScene>(); }
    bool init() override;
};
