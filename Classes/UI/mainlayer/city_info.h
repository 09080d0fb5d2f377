#pragma once
// The city from above, as a menu: each of its buildings leads where the same one of the hub does.

#include "engine/scene/layer.h"

class CityInfo : public engine::Layer {
  public:
    static CityInfo* create() { return engine::make<CityInfo>(); }
    bool init() override;
};
