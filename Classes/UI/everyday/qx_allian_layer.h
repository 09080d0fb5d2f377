#pragma once
// Where guilds will ally one day. Nothing leads here yet.

#include "engine/scene/layer.h"

class QXAllianLayer : public engine::Layer {
  public:
    static QXAllianLayer* create() { return engine::make<QXAllianLayer>(); }
    bool init() override;
};
