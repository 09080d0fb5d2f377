#pragma once
// Between the login and the game: brings the tables up to date, then logs in to the gate, or lets a player
// without a role on this server make one.

#include "engine/scene/layer.h"

class ConfigLoadingScene : public engine::Scene {
  public:
    static ConfigLoadingScene* create() { return engine::make<ConfigLoadingScene>(); }
    bool init() override;
    void onEntered() override;
};
