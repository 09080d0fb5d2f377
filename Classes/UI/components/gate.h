#pragma once
// One of two ways that a screen offers side by side:
//   addGate(this, {"ui/arena/tianti.png", "ARENA_LADDER", "ARENA_LADDER_ABOUT", Gate::right},
//           [this] { openLadder(); });

#include <functional>

#include "engine/scene/node.h"

struct Gate {
    static constexpr float left = 290, right = 734;
    const char *picture, *title, *about;  // the texts by their keys
    float x;
};
void addGate(engine::Node* screen, const Gate& gate, std::function<void()> open);
