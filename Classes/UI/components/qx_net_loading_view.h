#pragma once
// Keeps the player from touching anything while a reply is awaited; after a moment it also shows that. One
// for the whole game, above every scene.

#include "Classes/UI/components/qx_block_touch_layer.h"

namespace engine {
class Animation;
class Label;
}  // namespace engine

class QXNetLoadingView : public QXBlockTouchLayer {
  public:
    // Ahead of every dialog and lesson: whoever taps twice would buy twice.
    static constexpr int priority = -1000;

    static QXNetLoadingView* create();
    bool init() override;

    void setQXActive(bool active);

    bool touchBegan(engine::Touch*) override { return true; }

  private:
    void step(float seconds);

    bool active_ = false;
    float seconds_ = 0;
    engine::Animation* wheel_ = nullptr;
    engine::Label* id_ = nullptr;
};
