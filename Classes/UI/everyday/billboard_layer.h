#pragma once
// The news, over the town or the settings. Some lead to an activity.

#include "Classes/UI/everyday/gift_parts.h"

// The resource group of its pictures.
constexpr unsigned newsGroup = 21188;

class BillboardLayer : public HubWindow {
  public:
    static BillboardLayer* create() { return engine::make<BillboardLayer>(); }
    bool init() override;
};
