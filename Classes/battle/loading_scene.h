#pragma once
// Prepares a battle behind a progress bar: the chosen stage, the pictures that battles share, and whatever
// groups the stage needs and the device lacks.

#include "engine/scene/layer.h"

class LoadingUI;

class LoadingScene : public engine::Scene {
  public:
    static LoadingScene* create() { return engine::make<LoadingScene>(); }
    bool init() override;

    void onEntered() override;
    void onLeave() override;
    void update(float seconds) override;

  private:
    void prepareStage();
    void loadAnimations();
    void awaitDownloads();

    LoadingUI* overlay_ = nullptr;  // a child
    int step_ = 0;                  // up to 99, most of them percent
};
