#pragma once
// The first picture: the game's name over a rising sun, which follows the finger.

#include "engine/scene/layer.h"

class OpeningScene : public engine::Scene {
  public:
    static OpeningScene* create();
    bool init() override;
};
