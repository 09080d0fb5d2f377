#pragma once
// Between the player's own page and the best players: his achievements, once there are any. Nothing leads
// here yet.

#include "engine/scene/layer.h"

class ArchivmentList : public engine::Layer {
  public:
    static ArchivmentList* create() { return engine::make<ArchivmentList>(); }
    bool init() override;
};
