#pragma once
// For what takes touches itself and knows which of its parts acts: scripted play tries them all.

#include <vector>

namespace engine {

class Node;

class TapTargets {
  public:
    virtual ~TapTargets() = default;
    virtual std::vector<Node*> tapTargets() const = 0;
};

}  // namespace engine
