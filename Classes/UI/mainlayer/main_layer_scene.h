#pragma once
// The main hub: the city from which the player reaches everything.

#include "Classes/UI/components/qx_scene.h"
#include "Classes/util/property.h"

class MainLayerScene : public QXScene {
  public:
    bool initQXScene() override;
    void onEntered() override;
    void onLeave() override;
    PROPERTY(bool, NeedOpenBillboard, false)  // the notice board, on arrival
};
