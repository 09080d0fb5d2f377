// The search from cell to cell.

#include <cstdlib>
#include <limits>

#include "Classes/battle/rules/path_find.h"

namespace {

constexpr int straight = 32, slanting = 45;
constexpr struct {
    int dx, dy, cost;
} directions[] = {{0, -1, straight}, {1, 0, straight}, {0, 1, straight},  {-1, 0, straight},
                  {-1, 1, slanting}, {1, 1, slanting}, {1, -1, slanting}, {-1, -1, slanting}};
constexpr int nowhere = -1;

}  // namespace

void AStar_List::initMap(int columns, int rows, std::vector<uint8_t> weights) {
    columns_ = columns;
    rows_ = rows;
    weights_ = std::move(weights);
    nodes_.assign(weights_.size(), {});
    links_.assign(weights_.size(), {});
    search_ = 0;
    found_ = false;
}

bool AStar_List::findPath(PATH_INDEX start, PATH_INDEX aim) {
    return search(start, aim, std::numeric_limits<int>::max());
}

bool AStar_List::findPathLimitG(PATH_INDEX start, PATH_INDEX aim, int limitG) {
    return search(start, aim, limitG);
}

bool AStar_List::search(PATH_INDEX start, PATH_INDEX aim, int limitG) {
    found_ = false;
    if (!inside(start) || !inside(aim)) return false;
    if (start == aim) return true;
    ++search_;
    aim_ = aim;
    firstOpen_ = nowhere;
    const int estimate = getH(start);
    open(address(start), {{nowhere, nowhere}, estimate, 0, estimate});
    const int goal = address(aim);
    while (firstOpen_ != nowhere) {
        const int best = firstOpen_;
        firstOpen_ = links_[best].next;
        links_[best].closed = true;
        if (best == goal) {
            found_ = true;
            break;
        }
        checkDirections(cellOf(best), limitG);
    }
    return found_;
}

int AStar_List::getH(PATH_INDEX cell) const {
    return (std::abs(aim_.x - cell.x) + std::abs(aim_.y - cell.y)) * straight;
}

void AStar_List::checkDirections(PATH_INDEX cell, int limitG) {
    const int reached = nodes_[address(cell)].G;
    for (const auto& direction : directions) {
        const PATH_INDEX next{cell.x + direction.dx, cell.y + direction.dy};
        if (!inside(next)) continue;
        const int place = address(next);
        const int g = reached + weights_[place] * direction.cost;
        if (!weights_[place] || g > limitG) continue;
        if (links_[place].search != search_) {
            const int estimate = getH(next);
            open(place, {cell, g + estimate, g, estimate});
        } else if (PATH_NODE& known = nodes_[place]; !links_[place].closed && known.G > g) {
            // It keeps its place in the list: ways have always been found so, and fights are replayed.
            known = {cell, g + known.H, g, known.H};
        }
    }
}

// Before the first whose F is not below its own: among equals the newest comes first.
void AStar_List::open(int address, const PATH_NODE& node) {
    nodes_[address] = node;
    int* link = &firstOpen_;
    while (*link != nowhere && nodes_[*link].F < node.F) link = &links_[*link].next;
    links_[address] = {search_, false, *link};
    *link = address;
}
