#pragma once
// What somebody says to the player, at the lower edge of the screen.

struct QX2GuideTalkData;
namespace engine {
class Node;
}

// `bottom`: what the device cuts off below.
void addGuideBubble(engine::Node* parent, const QX2GuideTalkData& talk, float bottom, bool awaitsTap = false);
