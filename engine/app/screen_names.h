#pragma once
// For whoever wants to visit them all.

#include <string>
#include <vector>

namespace engine {

// Whatever openScreen() knows.
std::vector<std::string> screenNames();

}  // namespace engine
