/*
 * Checks the path search on small drawn maps: length and points of a way, places nobody can reach,
 * moving a point to open ground, and agreement with a simple search written here. Each test reads
 * a map first, then sets start and aim, searches, and asks for the points or the distance. Maps
 * are drawn from the top row down, while positions count upwards from the bottom in points, 8 to a
 * cell.
 */
#include "Classes/battle/rules/path_find.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <list>
#include <random>
#include <string>

#include "engine/map/tile_map.h"

namespace {

using engine::Vec2;

// Rows from the top; "#" is a wall.
void read(QXPathFind& paths, const std::vector<std::string>& ground) {
    std::vector<uint32_t> tiles;
    for (const std::string& row : ground)
        for (const char cell : row) tiles.push_back(cell != '#');
    const int columns = static_cast<int>(ground[0].size()), rows = static_cast<int>(ground.size());
    // The layer lives only until this function returns, so the search may not keep a pointer to
    // it.
    const engine::TileLayer layer("path", columns, rows, tiles);
    ASSERT_TRUE(paths.initMapByTMXLayer(&layer, columns, rows, {8, 8}));
}

TEST(PathFind, GivesTheWayInFewPoints) {
    const std::vector<std::string> open(16, std::string(16, '.'));
    // Points are spaced from the aim backwards, so the short piece falls to the start: 80, 48, 16
    // and then 0. Lengths are costs divided by four with the rest dropped: ten slanting steps are
    // 450 / 4 = 112. The way along the wall takes four straight steps and two slanting ones, 218 /
    // 4 = 54.
    const struct {
        const char* name;
        std::vector<std::string> ground;
        Vec2 from, to;
        int length;
        std::vector<Vec2> points;
    } cases[] = {
        {"straight", open, {0, 0}, {80, 0}, 80, {{0, 0}, {16, 0}, {48, 0}, {80, 0}}},
        {"slanting", open, {0, 0}, {80, 80}, 112, {{0, 0}, {8, 8}, {32, 32}, {56, 56}, {80, 80}}},
        {"within a cell", open, {1, 1}, {7, 7}, 0, {}},
        {"between two corners", {".#", "#."}, {0, 8}, {8, 0}, 11, {{0, 8}, {8, 0}}},
        {"back along a wall", {"....", ".###", "...."}, {24, 0}, {24, 16}, 54, {{24, 0}, {0, 8}, {24, 16}}},
    };
    for (const auto& [name, ground, from, to, length, points] : cases) {
        QXPathFind paths;
        read(paths, ground);
        QXPath path;
        ASSERT_TRUE(paths.setStartPointInMap(from) && paths.setAimPointInMap(to) && paths.findPath()) << name;
        ASSERT_TRUE(paths.createShowPathInMapNodePiexlEnd2StartNoAllocMemory(32, path)) << name;
        EXPECT_EQ(path.length, length) << name;
        EXPECT_EQ(path.points.size(), points.size()) << name;
        // A wrong number of points does not end the test, so the loop keeps to the shorter list.
        for (size_t i = 0; i < std::min(points.size(), path.points.size()); ++i)
            EXPECT_EQ(path.points[i], points[i])
                << name << i << ": " << path.points[i].x << " " << path.points[i].y;
        EXPECT_TRUE(paths.checkDistance(length + 1)) << name;
        // The distance has to be below the limit, not equal to it, except that a way of length 0
        // also passes a limit of 0.
        EXPECT_EQ(paths.checkDistance(length), length == 0) << name;
    }
}

TEST(PathFind, KnowsWhereNobodyCanGo) {
    QXPathFind paths;
    read(paths, {"..#.", "..#.", "..#."});
    // The first point lies in the wall, the second just above the three rows, which end at 24.
    EXPECT_FALSE(paths.setAimPointInMap({20, 4}));
    EXPECT_FALSE(paths.setAimPointInMap({4, 24}));
    ASSERT_TRUE(paths.setStartPointInMap({0, 0}) && paths.setAimPointInMap({24, 0}));
    // Both ends are on open ground, but the wall cuts the map in two. After a failed search no
    // distance is near enough and the list of points stays empty.
    EXPECT_FALSE(paths.findPath());
    EXPECT_FALSE(paths.checkDistance(1000));
    QXPath path;
    EXPECT_FALSE(paths.createShowPathInMapNodePiexlEnd2StartNoAllocMemory(32, path));
    EXPECT_TRUE(path.points.empty());
}

TEST(PathFind, MovesPointsToTheNearestGround) {
    QXPathFind paths;
    read(paths, {".####", "#####", "#####", "#####", "#.#.#"});
    // A point that finds ground is moved to the lower left corner of its cell, even if it was on
    // open ground already: 4,36 becomes 0,32. If nothing is found it keeps its place.
    const struct {
        Vec2 point;
        int pixels;
        bool found;
        Vec2 moved;
    } cases[] = {{{4, 36}, 0, true, {0, 32}},
                 {{20, 4}, 8, true, {8, 0}},      // the left one of two
                 {{12, 28}, 8, false, {12, 28}},  // corners of the square do not count
                 {{12, 28}, 16, true, {0, 32}}};
    for (const auto& [from, pixels, found, moved] : cases) {
        Vec2 point = from;
        EXPECT_EQ(paths.getTheNearestPathInMapNodePixel(point, pixels), found);
        EXPECT_EQ(point, moved) << from.x << "," << from.y << " to " << point.x << "," << point.y;
    }
}

// The same search over a plain list. Fights are replayed: its ways, and not only their lengths, must stay.
class PlainSearch {
  public:
    explicit PlainSearch(const std::vector<std::string>& ground) : ground_(ground) {}

    // Returns the cost of the way, or -1 if there is none. The estimate counts 64 for a slanting
    // step that costs 45, so the way found need not be the shortest, and the order in which cells
    // are tried decides the result. Changing the order of the steps changes the ways.
    int find(PATH_INDEX start, PATH_INDEX aim) {
        constexpr int steps[][3] = {{0, -1, 32}, {1, 0, 32}, {0, 1, 32},  {-1, 0, 32},
                                    {-1, 1, 45}, {1, 1, 45}, {1, -1, 45}, {-1, -1, 45}};
        const int size = static_cast<int>(ground_.size());
        struct Cell {
            int G = -1, F = 0;
            bool closed = false;
        };
        std::vector<std::vector<Cell>> cells(size, std::vector<Cell>(size));
        std::list<PATH_INDEX> open;
        const auto add = [&](PATH_INDEX at, int g) {
            const int F = g + (std::abs(at.x - aim.x) + std::abs(at.y - aim.y)) * 32;
            cells[at.y][at.x] = {g, F, false};
            auto place = open.begin();
            while (place != open.end() && cells[place->y][place->x].F < F) ++place;
            open.insert(place, at);
        };
        add(start, 0);
        while (!open.empty()) {
            const PATH_INDEX at = open.front();
            open.pop_front();
            Cell& cell = cells[at.y][at.x];
            cell.closed = true;
            if (at == aim) return cell.G;
            for (const auto& [dx, dy, cost] : steps) {
                const PATH_INDEX next{at.x + dx, at.y + dy};
                if (next.x < 0 || next.y < 0 || next.x >= size || next.y >= size ||
                    ground_[next.y][next.x] == '#')
                    continue;
                Cell& other = cells[next.y][next.x];
                if (other.G < 0) {
                    add(next, cell.G + cost);
                } else if (!other.closed && other.G > cell.G + cost) {
                    // The cell keeps its place in the list although its value falls; sorting it in
                    // again could give another way. The old G is needed here, so it is overwritten
                    // afterwards.
                    other.F -= other.G - cell.G - cost;
                    other.G = cell.G + cost;
                }
            }
        }
        return -1;
    }

  private:
    const std::vector<std::string>& ground_;
};

TEST(PathFind, FindsTheWaysOfAPlainSearch) {
    constexpr int size = 64;
    // A fixed seed gives the same maps in each run. Walls grow from none on the first map to about
    // 59 percent on the last.
    std::mt19937 random(7);
    for (int map = 0; map < 60; ++map) {
        std::vector<std::string> ground(size, std::string(size, '.'));
        for (std::string& row : ground)
            for (char& cell : row)
                if (random() % 100 < static_cast<unsigned>(map)) cell = '#';
        // Start and aim have to be open, whatever the dice said.
        ground[size - 1][0] = ground[0][size - 1] = '.';
        QXPathFind paths;
        read(paths, ground);
        ASSERT_TRUE(paths.setStartPointInMap({0, 0}) && paths.setAimPointInMap({size * 8 - 1, size * 8 - 1}));
        // This search counts rows from the top, so the bottom left corner is row 63 here and 0,0
        // for the other.
        const int cost = PlainSearch(ground).find({0, size - 1}, {size - 1, 0});
        ASSERT_EQ(paths.findPath(), cost >= 0) << map;
        QXPath path;
        if (!paths.createShowPathInMapNodePiexlEnd2StartNoAllocMemory(32, path)) continue;
        // A straight step costs 32 and is 8 points long, hence the division by four.
        EXPECT_EQ(path.length, cost / 4) << map;
    }
}

}  // namespace
