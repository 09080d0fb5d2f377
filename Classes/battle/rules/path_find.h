#pragma once
// Ways over the map, which is a grid of cells that can be walked on or not.

#include <cstdint>
#include <vector>

#include "engine/base/geometry.h"

namespace engine {
class TileLayer;
}

struct PATH_INDEX {
    int x = 0, y = 0;  // column, and row from the top
    friend bool operator==(PATH_INDEX a, PATH_INDEX b) { return a.x == b.x && a.y == b.y; }
};

struct QXPath {
    int length = 0;  // pixels
    std::vector<engine::Vec2> points;
    void clear() {
        length = 0;
        points.clear();
    }
};

struct PATH_NODE {
    PATH_INDEX parent;
    int F = 0, G = 0, H = 0;
};

// Cells that wait to be looked at, mostly the lowest F first. A cell whose F has sunk keeps its place, so the
// order is the list's own. In blocks, which a newcomer passes over as a whole.
class ListPath {
  public:
    explicit ListPath(const std::vector<PATH_NODE>& nodes) : nodes_(nodes) {}
    void makeEmpty();
    bool empty() const { return first_ == none; }
    // Before the first whose F is not below its own: among equals the newest comes first.
    void insertByF(int cell);
    int takeFirst();

  private:
    static constexpr int none = -1, blockSize = 64;
    struct Block {
        int next = none, begin = 0, end = 0;
        int highest = 0;  // no F in it is above this
        int cells[blockSize];
    };
    int newBlock(int next);
    int placeIn(Block& block, int F) const;
    void makeRoom(int& block, int& place);

    const std::vector<PATH_NODE>& nodes_;
    std::vector<Block> blocks_;
    int first_ = none, used_ = 0;
};

// Searches from cell to cell. Straight steps cost 32, slanting ones 45.
class AStar_List {
  public:
    AStar_List() : open_(nodes_) {}
    AStar_List(const AStar_List&) = delete;

    void initMap(int columns, int rows, std::vector<uint8_t> weights);
    bool findPath(PATH_INDEX start, PATH_INDEX aim);
    // Leaves out every cell that costs more to reach.
    bool findPathLimitG(PATH_INDEX start, PATH_INDEX aim, int limitG);
    // 0: blocked, or outside.
    int checkMapType(PATH_INDEX cell) const { return inside(cell) ? weights_[address(cell)] : 0; }
    int getH(PATH_INDEX cell) const;

    // Of the last search, if it reached its aim. False for a search that ended where it began.
    bool hasPath() const { return found_; }
    const PATH_NODE& node(PATH_INDEX cell) const { return nodes_[address(cell)]; }

    int columns() const { return columns_; }
    int rows() const { return rows_; }

  private:
    bool inside(PATH_INDEX cell) const {
        return cell.x >= 0 && cell.x < columns_ && cell.y >= 0 && cell.y < rows_;
    }
    int address(PATH_INDEX cell) const { return cell.x + cell.y * columns_; }
    PATH_INDEX cellOf(int address) const { return {address % columns_, address / columns_}; }
    void findRegions();
    void open(int address, const PATH_NODE& node);
    void checkDirections(PATH_INDEX cell, int limitG);

    // Whether a cell is open or closed holds for one search only: a new one needs no clearing.
    struct Mark {
        unsigned search = 0;
        bool closed = false;
    };
    int columns_ = 0, rows_ = 0;
    std::vector<uint8_t> weights_;
    std::vector<int> regions_;  // cells of one region can reach each other; 0: blocked
    std::vector<PATH_NODE> nodes_;
    std::vector<Mark> marks_;
    ListPath open_;
    unsigned search_ = 0;
    PATH_INDEX aim_;
    bool found_ = false;
};

// The same in map pixels, whose y grows upwards.
class QXPathFind {
  public:
    static constexpr int cellSize = 8;

    // False, with a fault, without a layer, or when its tiles are not the cells that everyone counts in.
    bool initMapByTMXLayer(const engine::TileLayer* layer, int columns, int rows, engine::Size tile);

    // False when nobody can stand there.
    bool setStartPointInMap(engine::Vec2 point) { return set(start_, point); }
    bool setAimPointInMap(engine::Vec2 point) { return set(aim_, point); }
    bool findPath();
    // The last path found, as points at least `step` pixels apart: the start first, the aim last.
    bool createShowPathInMapNodePiexlEnd2StartNoAllocMemory(int step, QXPath& path);
    // The aim can be reached on foot in less than that many pixels.
    bool checkDistance(int pixels);

    bool getTheNearestPath(PATH_INDEX& cell, int radius) const;
    // Moves the point to the nearest cell where one can stand. False, leaving it, when there is none so near.
    bool getTheNearestPathInMapNodePixel(engine::Vec2& point, int pixels) const;
    bool positionEqual(engine::Vec2 a, engine::Vec2 b) const { return cellAt(a) == cellAt(b); }

    PATH_INDEX cellAt(engine::Vec2 point) const;
    engine::Vec2 mapPointToGamePoint(int column, int row) const;
    engine::Size mapSize() const { return size_; }

  private:
    bool set(PATH_INDEX& place, engine::Vec2 point);

    AStar_List search_;
    PATH_INDEX start_, aim_;
    engine::Size size_;
    bool found_ = false;
};
