#pragma once
// After a lost battle: why, what makes the player stronger, and the way back.

#include "Classes/UI/components/qx_block_touch_layer.h"
#include "Classes/battle/rules/battle.h"

class FailDialog : public QXBlockTouchLayer {
  public:
    static FailDialog* create(LoseReason reason);
    using QXBlockTouchLayer::init;
    bool init(LoseReason reason);

    void onEnter() override;

  private:
    void addShortcuts();

    engine::Node* panel_ = nullptr;  // its middle is the window's
};
