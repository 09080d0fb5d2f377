#pragma once
// "Tap to go on", blinking where a tap anywhere leads on.

#include "engine/base/geometry.h"

namespace engine {
class Node;
}

void addTapHint(engine::Node* parent, engine::Vec2 rightEnd, int z);
