/*
 * Answers queries on a loaded map: the cell under a point, and layers or object groups by name.
 */
#include "engine/map/tile_map.h"

#include <algorithm>
#include <cmath>

namespace engine {

TileCell TileMap::cellAt(Vec2 point) const {
    const auto cells = [](float distance, float size) {
        // Rounded down, not towards zero, so -0.5 tiles is cell -1, outside the map. With 10 rows
        // of height 32, y = 40 is 1 from below, thus row 8.
        return static_cast<int>(std::floor(distance / size));
    };
    return {cells(point.x, tileSize_.width), rows_ - 1 - cells(point.y, tileSize_.height)};
}

const TileLayer* TileMap::layer(const std::string& name) const {
    const auto found = std::find_if(layers_.begin(), layers_.end(),
                                    [&](const TileLayer& layer) { return layer.name() == name; });
    return found != layers_.end() ? &*found : nullptr;
}

const std::vector<Value>* TileMap::objects(const std::string& group) const {
    const auto found = groups_.find(group);
    return found != groups_.end() ? &found->second : nullptr;
}

}  // namespace engine
