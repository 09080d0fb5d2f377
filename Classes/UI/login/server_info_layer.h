#pragma once
// The list of servers and of the player's roles on them.

#include "engine/scene/layer.h"

class ServerInfoLayer : public engine::Layer {
  public:
    enum R_RETURN_TYPE { R_LANDING, R_ROLE };  // where its back button leads

    static ServerInfoLayer* create(R_RETURN_TYPE back);
    bool init(R_RETURN_TYPE back);
};
