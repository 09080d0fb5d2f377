/*
 * Turns map pixels into grid cells and back, and asks the search for ways between two of them.
 * After initMapByTMXLayer come the start and aim points, then findPath, then the drawing of the
 * path, which follows the parents left in the search's nodes back to the start. found_ drops when
 * a point is refused or the nodes are used for something else, and then no path is drawn. A
 * straight cell of 8 pixels costs 32, so cost * 8 / 32 is a length in pixels.
 */
#include "Classes/battle/rules/path_find.h"

#include <algorithm>
#include <cstdlib>
#include <limits>

#include "Classes/util/fault.h"
#include "engine/map/tile_map.h"

namespace {

constexpr int straight = 32, slanting = 45;
constexpr int shift = 3;  // from pixels to cells
static_assert(QXPathFind::cellSize == 1 << shift);

// No way is shorter, whatever stands between.
int leastCost(PATH_INDEX from, PATH_INDEX to) {
    // 5 columns and 2 rows apart: 2 slanting and 3 straight steps, 2 * 45 + 3 * 32 = 186.
    const int dx = std::abs(from.x - to.x), dy = std::abs(from.y - to.y);
    return slanting * std::min(dx, dy) + straight * std::abs(dx - dy);
}

bool turnsBack(PATH_INDEX before, PATH_INDEX now) { return before.x * now.x < 0 || before.y * now.y < 0; }

}  // namespace

bool QXPathFind::initMapByTMXLayer(const engine::TileLayer* layer, int columns, int rows, engine::Size tile) {
    if (!layer || columns <= 0 || rows <= 0 || tile != engine::Size{cellSize, cellSize}) {
        REPORT_FAULT("the map has no ground to walk on");
        return false;
    }
    size_ = {static_cast<float>(columns * cellSize), static_cast<float>(rows * cellSize)};
    std::vector<uint8_t> weights(static_cast<size_t>(columns) * rows);
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column)
            weights[static_cast<size_t>(row) * columns + column] = layer->tile({column, row}) != 0;
    search_.initMap(columns, rows, std::move(weights));
    found_ = false;
    return true;
}

PATH_INDEX QXPathFind::cellAt(engine::Vec2 point) const {
    // Rows count from the top while y grows upwards: on a map 800 high, y 0 falls in row 799 >> 3
    // = 99.
    return {static_cast<int>(point.x) >> shift,
            (static_cast<int>(size_.height) - 1 - static_cast<int>(point.y)) >> shift};
}

engine::Vec2 QXPathFind::mapPointToGamePoint(int column, int row) const {
    return {static_cast<float>(column * cellSize), static_cast<float>((search_.rows() - 1 - row) * cellSize)};
}

bool QXPathFind::set(PATH_INDEX& place, engine::Vec2 point) {
    place = cellAt(point);
    if (search_.checkMapType(place)) return true;
    found_ = false;
    return false;
}

bool QXPathFind::findPath() { return found_ = search_.findPath(start_, aim_); }

bool QXPathFind::checkDistance(int pixels) {
    found_ = false;
    if (leastCost(start_, aim_) * cellSize >= pixels * straight && !(start_ == aim_)) return false;
    // For 100 pixels the search may go up to (12 + 1) * 32 = 416, a little above the exact bound
    // of 400, which the last line then applies.
    const int limit = ((pixels >> shift) + 1) * straight;
    if (!search_.findPathLimitG(start_, aim_, limit)) return false;
    return !search_.hasPath() || search_.node(aim_).G * cellSize < pixels * straight;
}

// Walks back from the aim: a point whenever `step` pixels have been walked, and where the way turns back.
bool QXPathFind::createShowPathInMapNodePiexlEnd2StartNoAllocMemory(int step, QXPath& path) {
    path.clear();
    path.length = std::numeric_limits<int>::max();
    if (!found_) return false;
    path.length = 0;
    // Start and aim share a cell: a success of length 0 without points.
    if (!search_.hasPath()) return true;

    const auto add = [&](PATH_INDEX cell) { path.points.push_back(mapPointToGamePoint(cell.x, cell.y)); };
    int lastG = search_.node(aim_).G;
    path.length = lastG * cellSize / straight;
    add(aim_);
    bool added = true;
    PATH_INDEX before, cell = aim_;
    while (!(cell == start_)) {
        const PATH_INDEX parent = search_.node(cell).parent;
        const PATH_INDEX direction{parent.x - cell.x, parent.y - cell.y};
        // When the last step added a point, a turn needs none of its own: it would be this same
        // cell.
        if (added || !turnsBack(before, direction)) {
            const int reached = search_.node(parent).G;
            // With a step of 32 pixels a cost of 128 is enough: 128 * 8 = 32 * 32, four straight
            // cells.
            added = (lastG - reached) * cellSize >= step * straight;
            if (added) {
                add(parent);
                lastG = reached;
            }
        } else {
            add(cell);
            lastG = search_.node(cell).G;
        }
        before = direction;
        cell = parent;
    }
    if (!added) add(start_);
    std::reverse(path.points.begin(), path.points.end());
    return true;
}

bool QXPathFind::getTheNearestPath(PATH_INDEX& cell, int radius) const {
    if (search_.checkMapType(cell)) return true;
    const PATH_INDEX centre = cell;
    // The corners of the square are just too far: with radius 2 the bound is 8, and (2, 2) gives
    // 8. Among equals the first found stays.
    int best = 2 * radius * radius;
    bool found = false;
    for (int dx = -radius; dx <= radius; ++dx)
        for (int dy = -radius; dy <= radius; ++dy) {
            const int distance = dx * dx + dy * dy;
            const PATH_INDEX near{centre.x + dx, centre.y + dy};
            if (distance >= best || !search_.checkMapType(near)) continue;
            best = distance;
            cell = near;
            found = true;
        }
    return found;
}

bool QXPathFind::getTheNearestPathInMapNodePixel(engine::Vec2& point, int pixels) const {
    PATH_INDEX cell = cellAt(point);
    if (!getTheNearestPath(cell, pixels >> shift)) return false;
    // Even a point that could be stood on moves, to the lower left corner of its cell.
    point = mapPointToGamePoint(cell.x, cell.y);
    return true;
}
