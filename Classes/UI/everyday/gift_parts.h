#pragma once
// What the calendars of gifts have in common.

#include "Classes/UI/components/qx_block_touch_layer.h"

namespace engine {
class Sprite;
}

// A window over the hub, whose tutorials wait until it is gone.
class HubWindow : public QXBlockTouchLayer {
  public:
    void onEnter() override;
    void onLeave() override;
};

// "Claimed", over a gift that the player has.
engine::Sprite* addStamp(engine::Node* parent, engine::Vec2 at);
// It comes down on the gift after that time, and has done so stampSeconds later.
constexpr float stampSeconds = 0.4f;
void strike(engine::Sprite* stamp, float after = 0);
