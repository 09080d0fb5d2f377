#pragma once
// The news, over the town or the settings. Some lead to an activity.

#include "Classes/UI/components/qx_block_touch_layer.h"

// The resource group of its pictures.
constexpr unsigned newsGroup = 21188;

class BillboardLayer : public QXBlockTouchLayer {
  public:
    static BillboardLayer* create() { return engine::make<BillboardLayer>(); }
    bool init() override;
};
