#pragma once
// What is new in the game and its events, before it begins; a scene of its own, which leads back to the one
// below.

#include "Classes/UI/components/qx_block_touch_layer.h"

namespace engine {
class Scene;
}

class GameNoticeLayer : public QXBlockTouchLayer {
  public:
    static engine::Scene* scene();
    static GameNoticeLayer* create() { return engine::make<GameNoticeLayer>(); }
    bool init() override;
};
