#pragma once
// The packed tile numbers inside a TMX layer.

#include <tinyxml2.h>

#include <cstdint>
#include <vector>

namespace engine {

// As many numbers as the data holds; none when it is damaged or packed in an unknown way.
std::vector<uint32_t> readTileData(const tinyxml2::XMLElement& data, size_t expectedCount);

}  // namespace engine
