#pragma once
// The first picture: the game's name and a lantern that flies to the finger.

#include "engine/scene/layer.h"

class OpeningScene : public engine::Scene {
  public:
    static OpeningScene* create();
    bool init() override;
};
