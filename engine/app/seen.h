#pragma once
// What a person sees at this moment: the nodes on the screen with their places, for scripted play.

#include <functional>
#include <string>
#include <vector>

#include "engine/base/geometry.h"

namespace engine {

class Node;

struct Seen {
    const Node* node;
    int depth;
    // Frame pixels from the top left: the whole node, and what other nodes leave of it by clipping.
    Rect box, part;
};

// From the lowest to the topmost; all, or those that are wanted.
std::vector<Seen> seenNodes(const std::function<bool(const Node&)>& wanted = {});

// The topmost label with exactly this text, else with this text in it; null when there is none.
const Seen* findText(const std::vector<Seen>& seen, const std::string& text);
const Seen* findPicture(const std::vector<Seen>& seen, const std::string& pathEnd);

// Without its namespace.
const std::string& className(const Node& node);

}  // namespace engine
