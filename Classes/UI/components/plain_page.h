#pragma once
// A heading over a picture and one thing to tap, for screens that have no look of their own yet.

#include <functional>
#include <string>

namespace engine {
class Node;
}

struct PlainPage {
    std::string picture, heading;
    std::string choice;  // empty: nothing to tap
    std::function<void()> chosen;
};

void addPlainPage(engine::Node* parent, const PlainPage& page);
