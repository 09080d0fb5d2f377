#pragma once
// The first picture: the game's name and a lantern that flies to the finger.

#include "engine/scene/layer.h"

class PreVideoScene : public engine::Scene {
  public:
    static PreVideoScene* create();
    bool init() override;
};
