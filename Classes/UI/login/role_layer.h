#pragma once
// Where a new player makes a role on the chosen server.

#include "engine/scene/layer.h"

class RoleLayer : public engine::Layer {
  public:
    static RoleLayer* create() { return engine::make<RoleLayer>(); }
    bool init() override;
};
