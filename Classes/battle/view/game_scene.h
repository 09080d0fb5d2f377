#pragma once
// A battle on the screen: the field, and over it whatever tells of it and steers it.

#include "engine/scene/layer.h"

class GameLayer;

class GameScene : public engine::Scene {
  public:
    // Of the stage that has been prepared. Null when nobody can fight on it.
    static GameScene* CreateWithLevel() { return engine::make<GameScene>(); }
    GameScene();
    ~GameScene() override;
    bool init() override;
    GameLayer& layer() const { return *layer_; }

    void onEnter() override;
    void onEntered() override;
    void onLeaving() override;
    void onLeave() override;

  private:
    GameLayer* layer_ = nullptr;  // a child
};
