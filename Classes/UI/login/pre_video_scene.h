#pragma once
// The very first scene: there only to hand over to the launch picture.

#include "engine/scene/layer.h"

class PreVideoScene : public engine::Scene {
  public:
    static PreVideoScene* create() { return engine::make<PreVideoScene>(); }
    void onEntered() override;

  private:
    void changeScene();
};
