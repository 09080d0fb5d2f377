#pragma once
// A class of a feature, bound by a list of its own.

#include "engine/render/sprite.h"
#include "engine/script/binding.h"

struct lua_State;
int tolua_probe_open(lua_State* state);

enum { PROBE_LIMIT = 7 };

class Probe : public engine::Sprite {
  public:
    static Probe* create() { return engine::make<Probe>(); }
    bool init() { return true; }
    engine::Node* part() const { return part_; }

    int charge = 3;

  private:
    engine::Ref<engine::Node> part_ = engine::Node::create();
};
