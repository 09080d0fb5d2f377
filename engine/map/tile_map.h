#pragma once
// A TMX map as data: which tile lies where, and the objects placed on it. Its tile pictures are not needed.

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/base/object.h"
#include "engine/base/value.h"

namespace engine {

struct TileCell {
    int column = 0, row = 0;  // row 0 is the map's top
};

class TileLayer {
  public:
    TileLayer(std::string name, int columns, int rows, std::vector<uint32_t> tiles)
        : name_(std::move(name)), columns_(columns), rows_(rows), tiles_(std::move(tiles)) {}

    const std::string& name() const { return name_; }
    // The tile's number, counted over all tile sets; 0 where there is none, and outside the map.
    uint32_t tile(TileCell cell) const {
        const bool inside = cell.column >= 0 && cell.column < columns_ && cell.row >= 0 && cell.row < rows_;
        return inside ? tiles_[static_cast<size_t>(cell.row) * columns_ + cell.column] : 0;
    }

  private:
    std::string name_;
    int columns_, rows_;
    std::vector<uint32_t> tiles_;
};

class TileMap : public Object {
  public:
    // Null, with a log line, when the map is missing or broken.
    static TileMap* create(const std::string& path);
    // `name` is for the log.
    static TileMap* parse(const std::string& xml, const std::string& name);

    int columns() const { return columns_; }
    int rows() const { return rows_; }
    Size tileSize() const { return tileSize_; }
    // The cell under a point, counted from the map's lower left corner; it may lie outside the map.
    TileCell cellAt(Vec2 point) const;

    const std::vector<TileLayer>& layers() const { return layers_; }
    // Null when there is none of that name. Lives as long as the map.
    const TileLayer* layer(const std::string& name) const;

    // Each object is a dictionary of its attributes and its own properties; a property wins over an
    // attribute of the same name. "x" and "y" are the object's lower left corner, counted from the map's.
    // Null when there is no such group.
    const std::vector<Value>* objects(const std::string& group) const;

  private:
    friend class TileMapReader;

    int columns_ = 0, rows_ = 0;
    Size tileSize_;
    std::vector<TileLayer> layers_;
    std::map<std::string, std::vector<Value>> groups_;
};

}  // namespace engine
