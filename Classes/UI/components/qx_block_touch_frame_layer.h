#pragma once
// A blocker that takes only the touches inside its own rectangle.

#include "Classes/UI/components/qx_block_touch_layer.h"

class QXBlockTouchFrameLayer : public QXBlockTouchLayer {
  public:
    static QXBlockTouchFrameLayer* create() { return engine::make<QXBlockTouchFrameLayer>(); }
    bool touchBegan(engine::Touch* touch) override {
        return visible() && worldBox().contains(touch->location());
    }
};
