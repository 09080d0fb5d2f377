#pragma once
// The scene that every way home leads to.

#include "Classes/UI/components/qx_scene.h"
#include "Classes/util/property.h"

class MainLayerScene : public QXScene {
  public:
    // Takes the place of the running scene.
    static void show(bool withBillboard = false, int framesBefore = 0);
    bool initQXScene() override;
    void onEntered() override;
    PROPERTY(bool, NeedOpenBillboard, false)  // the notice board, on arrival
};
