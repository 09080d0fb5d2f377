#pragma once
// Prepares a battle behind a progress bar: the chosen stage, the pictures that battles share, and whatever
// groups the stage needs and the device lacks.

#include <functional>

#include "engine/render/loading.h"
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
    void fetch(const engine::PictureList& pictures, std::function<void()> then);
    void loadAnimations();
    bool isStuck(float seconds);
    void awaitDownloads(float seconds);
    void startBattle();

    LoadingUI* overlay_ = nullptr;  // a child
    int step_ = 0;                  // up to 99, most of them percent
    bool fetching_ = false;
    float sinceProgress_ = 0;
    uint64_t received_ = 0;  // of the download that runs
};
