#pragma once
// Where the player chooses between the school's dungeons and the boss whom all players fight.

#include "engine/scene/layer.h"

class FubenLayer : public engine::Layer {
  public:
    static FubenLayer* create() { return engine::make<FubenLayer>(); }
    bool init() override;

  private:
    void openSchool();
    void openRaid();
};
