#pragma once
// What one area of the world war looks like, with the way to its battles.

#include "Classes/UI/components/qx_block_touch_layer.h"

class QXWorldWarExploreDialog : public QXBlockTouchLayer {
  public:
    // Null without such an area.
    static QXWorldWarExploreDialog* create(int area) { return engine::make<QXWorldWarExploreDialog>(area); }
    using QXBlockTouchLayer::init;
    bool init(int area);
};
