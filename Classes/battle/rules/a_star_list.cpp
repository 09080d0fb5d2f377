// The search from cell to cell.

#include <cstdlib>
#include <limits>

#include "Classes/battle/rules/path_find.h"

namespace {

// Whole numbers whose ratio, about 1.41, comes close to that of a diagonal to its side.
constexpr int straightCost = 32, slantingCost = 45;
// Neighbours are opened in this order, so another order can give a different way among equally
// good ones.
constexpr struct {
    int dx, dy, cost;
} directions[] = {{0, -1, straightCost}, {1, 0, straightCost}, {0, 1, straightCost},  {-1, 0, straightCost},
                  {-1, 1, slantingCost}, {1, 1, slantingCost}, {1, -1, slantingCost}, {-1, -1, slantingCost}};

}  // namespace

void AStar_List::initMap(int columns, int rows, std::vector<uint8_t> weights) {
    columns_ = columns;
    rows_ = rows;
    weights_ = std::move(weights);
    // Sized by weights_, which must have been moved in before. The marks and search_ start again
    // together, or old marks could pass for those of a new search.
    nodes_.assign(weights_.size(), {});
    marks_.assign(weights_.size(), {});
    search_ = 0;
    found_ = false;
    findRegions();
}

// So that nobody searches the whole map for a way that there is not.
void AStar_List::findRegions() {
    regions_.assign(weights_.size(), 0);
    std::vector<int> edge;
    int region = 0;
    for (int first = 0; first < columns_ * rows_; ++first) {
        if (!weights_[first] || regions_[first]) continue;
        // A cell gets its number when it is put on the edge, not when it is taken off, so it is
        // put there just once. Slanting steps count as in the search itself: two cells that touch
        // at a corner are one region.
        regions_[first] = ++region;
        edge.push_back(first);
        while (!edge.empty()) {
            const PATH_INDEX cell = cellOf(edge.back());
            edge.pop_back();
            for (const auto& direction : directions) {
                const PATH_INDEX next{cell.x + direction.dx, cell.y + direction.dy};
                if (!checkMapType(next) || regions_[address(next)]) continue;
                regions_[address(next)] = region;
                edge.push_back(address(next));
            }
        }
    }
}

bool AStar_List::findPath(PATH_INDEX start, PATH_INDEX aim) {
    return findPathLimitG(start, aim, std::numeric_limits<int>::max());
}

bool AStar_List::findPathLimitG(PATH_INDEX start, PATH_INDEX aim, int limitG) {
    found_ = false;
    if (!inside(start) || !inside(aim)) return false;
    // True, yet found_ stays false, since there is no way to walk.
    if (start == aim) return true;
    // Out of a wall the ways lead to any region.
    const int from = regions_[address(start)];
    if (from && from != regions_[address(aim)]) return false;
    // A new number makes the marks of all earlier searches stale at once, without clearing the
    // map.
    ++search_;
    aim_ = aim;
    open_.makeEmpty();
    const int estimate = getH(start);
    // The start is its own predecessor and has cost nothing so far.
    open(address(start), {start, estimate, 0, estimate});
    while (!open_.empty()) {
        const int best = open_.takeFirst();
        marks_[best].closed = true;
        const PATH_INDEX cell = cellOf(best);
        // Tested when the aim is taken from the list, not when it is first seen, so a cheaper last
        // step can still replace a dearer one.
        if (cell == aim) return found_ = true;
        checkDirections(cell, limitG);
    }
    return false;
}

void AStar_List::open(int address, const PATH_NODE& node) {
    nodes_[address] = node;
    marks_[address] = {search_, false};
    open_.insertByF(address);
}

int AStar_List::getH(PATH_INDEX cell) const {
    // A cell one slant away is estimated at 64, though the step costs 45 at weight 1. The way
    // found is therefore not bound to be the cheapest, and another estimate would give other ways.
    return (std::abs(aim_.x - cell.x) + std::abs(aim_.y - cell.y)) * straightCost;
}

void AStar_List::checkDirections(PATH_INDEX cell, int limitG) {
    const int reached = nodes_[address(cell)].G;
    for (const auto& direction : directions) {
        const PATH_INDEX next{cell.x + direction.dx, cell.y + direction.dy};
        if (!inside(next)) continue;
        const int place = address(next);
        // The weight of the cell that is entered counts: a straight step onto weight 2 costs 64. A
        // weight of 0 is a wall, and a sum equal to limitG is still allowed.
        const int g = reached + weights_[place] * direction.cost;
        if (!weights_[place] || g > limitG) continue;
        if (marks_[place].search != search_) {
            const int estimate = getH(next);
            open(place, {cell, g + estimate, g, estimate});
        } else if (PATH_NODE& known = nodes_[place]; !marks_[place].closed && known.G > g) {
            // It keeps its place in the list: ways have always been found so, and fights are replayed.
            known = {cell, g + known.H, g, known.H};
        }
    }
}
