#pragma once
// Another player in a list: his head, grey while he is away, name and level.

namespace engine {
class Node;
}
class Friend;

// Leaves that much free at the right.
void fillFriendRow(engine::Node* row, const Friend& player, float forButtons);
