#pragma once
// One area of the world war with its battles; lies over the map.

#include "Classes/UI/components/qx_block_touch_layer.h"

struct PointModel;

class QXWorldWarAreaLayer : public QXBlockTouchLayer {
  public:
    // Null for an area without battles.
    static QXWorldWarAreaLayer* create(int area) { return engine::make<QXWorldWarAreaLayer>(area); }
    using QXBlockTouchLayer::init;
    bool init(int area);

  private:
    void addStage(PointModel& stage);
};
