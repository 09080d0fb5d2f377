/*
 * Reads a country line by line into places and traits, then measures how far each point of a
 * coarse grid lies from every kind of feature. Later questions are answered from those grids, not
 * from the shapes: distance() blends four grid points, and isWalkable() compares such distances
 * with the room a troop needs. Measuring comes last because it needs the size, the seed and all
 * traits, whatever order the lines had. belongs() works from the cities' places alone.
 */
#include "content/paint/land.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <map>
#include <sstream>
#include <stdexcept>

#include "content/paint/noise.h"

namespace paint {
namespace {

constexpr int kGrid = 4;        // pixels between measured points
constexpr double kElbow = 10;   // room that a troop needs beside its middle
constexpr double kBorder = 20;  // nobody walks off the map

// `bends` rounds the points into a curve; `area` closes that curve and gives the feature an inside
// in place of a width.
struct Kind {
    Feature feature;
    bool bends, area;
};
// A river and a lake are both water, so they share one grid and merge where they meet.
const std::map<std::string, Kind> kFeatures = {
    {"river", {water, true, false}},    {"lake", {water, true, true}},      {"ford", {ford, false, false}},
    {"bridge", {bridge, false, false}}, {"road", {road, true, false}},      {"hills", {hills, true, true}},
    {"forest", {forest, true, true}},   {"crops", {crops, true, true}},     {"wall", {wall, false, false}},
    {"gate", {gate, false, false}},     {"houses", {houses, false, false}},
};

// As battles number them.
const std::map<std::string, int> kPlaces = {
    {"capital", 1}, {"city", 2}, {"fort", 3},    {"pass", 10}, {"land", 4},
    {"camp", 8},    {"well", 9}, {"monster", 5}, {"chest", 6}, {"army", 7},
};

// A Catmull-Rom curve between b and c: t = 0 gives b and t = 1 gives c, while a and d only shape
// the slope. So spans that share a point join smoothly.
double along(double a, double b, double c, double d, double t) {
    return 0.5 *
           (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t * t * t);
}

// A curve through all points.
std::vector<Point> bent(const std::vector<Point>& points, bool closed) {
    constexpr int kSteps = 6;
    const int count = static_cast<int>(points.size()), ends = closed ? count : count - 1;
    // Neighbours past the end wrap round when closed; an open line repeats its end point.
    auto at = [&](int i) { return points[closed ? (i + count) % count : std::clamp(i, 0, count - 1)]; };
    std::vector<Point> line;
    for (int i = 0; i < ends; ++i) {
        const Point a = at(i - 1), b = at(i), c = at(i + 1), d = at(i + 2);
        for (int step = 0; step < kSteps; ++step) {
            const double t = static_cast<double>(step) / kSteps;
            line.push_back({along(a.x, b.x, c.x, d.x, t), along(a.y, b.y, c.y, d.y, t)});
        }
    }
    // Spans leave out their own end, since the next one begins there, so the last point is added
    // here. Three points give 13 when open and 19 when closed.
    line.push_back(closed ? line.front() : points.back());
    return line;
}

// Distances are compared by their squares: roots take most of the time otherwise.
double square(double x, double y) { return x * x + y * y; }

double squareToSegment(Point p, Point a, Point b) {
    const double dx = b.x - a.x, dy = b.y - a.y, length = dx * dx + dy * dy;
    // How far along the segment the nearest point lies, held between its ends. A segment without
    // length counts as the point a, which avoids dividing by 0.
    const double t = length > 0 ? std::clamp(((p.x - a.x) * dx + (p.y - a.y) * dy) / length, 0.0, 1.0) : 0;
    return square(a.x + dx * t - p.x, a.y + dy * t - p.y);
}

// Gives the distance to the edge, negative inside. The line must hold at least one point, which
// readLine() sees to. A single point with a width acts as a disc.
double toTrait(Point p, const Trait& trait) {
    const std::vector<Point>& line = trait.line;
    double nearest = square(line[0].x - p.x, line[0].y - p.y);
    // Houses stand apart, so the gaps between their points must not count as a line.
    if (trait.feature == houses) {
        for (const Point& house : line) nearest = std::min(nearest, square(house.x - p.x, house.y - p.y));
        return std::sqrt(nearest) - trait.width / 2;
    }
    bool inside = false;
    for (size_t i = 1; i < line.size(); ++i) {
        const Point a = line[i - 1], b = line[i];
        nearest = std::min(nearest, squareToSegment(p, a, b));
        // Counts the edges crossed on the way right from p; an odd number means inside. The first
        // test also rules out level edges, which would divide by 0.
        if ((a.y > p.y) != (b.y > p.y) && p.x < a.x + (b.x - a.x) * (p.y - a.y) / (b.y - a.y))
            inside = !inside;
    }
    nearest = std::sqrt(nearest);
    // A width of 0 marks an area, where the sign comes from the crossings instead.
    if (trait.width > 0) return nearest - trait.width / 2;
    return inside ? -nearest : nearest;
}

// What people build is straight; nature's edges wander.
Point wandering(Point p, Feature feature, uint32_t seed) {
    constexpr double kReach = 46;
    if (feature == wall || feature == gate || feature == bridge || feature == houses) return p;
    // Moves the point that is measured, not the shape. Roads and fords get a third of the reach,
    // so they stray less than the banks and woods around them.
    const double reach = feature == road || feature == ford ? kReach / 3 : kReach;
    return {p.x + (roughNoise(p.x / 80, p.y / 80, 4, seed) - 0.5) * reach,
            p.y + (roughNoise(p.x / 80, p.y / 80, 4, seed + 9) - 0.5) * reach};
}

}  // namespace

Land::Land(const std::string& description) {
    std::istringstream in(description);
    int number = 0;
    for (std::string line; std::getline(in, line);) {
        ++number;
        if (line.empty() || line[0] == '#') continue;
        try {
            readLine(line);
        } catch (const std::exception& error) {
            // Blank lines and remarks are counted too, so the number matches the text as written.
            throw std::runtime_error("line " + std::to_string(number) + ": " + error.what());
        }
    }
    // The game finds a cell by shifting its row.
    if (columns_ <= 0 || rows_ <= 0 || (columns_ & (columns_ - 1)) != 0)
        throw std::runtime_error("a land needs a size, and its width must be a power of two");
    measure();
}

// WORD NUMBERS : POINTS, in cells.
void Land::readLine(const std::string& line) {
    std::istringstream head(line.substr(0, line.find(':')));
    std::string word;
    head >> word;
    std::vector<double> numbers;
    for (double value; head >> value;) numbers.push_back(value);
    // Numbers left out count as 0.
    auto number = [&](size_t i) { return i < numbers.size() ? numbers[i] : 0; };
    std::vector<Point> points;
    if (const auto colon = line.find(':'); colon != std::string::npos) {
        std::istringstream tail(line.substr(colon + 1));
        // Points become pixels here, while the numbers before the colon stay as written. A last x
        // without its y is dropped.
        for (double x, y; tail >> x >> y;) points.push_back({x * cell, y * cell});
    }
    // Size, winter and seed return before the check for points, as they have none.
    if (word == "size") {
        columns_ = static_cast<int>(number(0));
        rows_ = static_cast<int>(number(1));
        return;
    }
    if (word == "winter") {
        winter_ = true;
        return;
    }
    if (word == "seed") {
        seed_ = static_cast<uint32_t>(number(0));
        return;
    }
    if (points.empty()) throw std::runtime_error("expected WORD NUMBERS : POINTS");
    if (const auto place = kPlaces.find(word); place != kPlaces.end()) {
        // The first point is the place and the last its door; with one point they are the same.
        places_.push_back({place->second, static_cast<int>(number(0)), static_cast<int>(number(1)), points[0],
                           points.back()});
        return;
    }
    const auto found = kFeatures.find(word);
    if (found == kFeatures.end()) throw std::runtime_error("nothing on the land is called " + word);
    const auto& [feature, bends, area] = found->second;
    // toTrait() takes width 0 for an area, so a line without a width would be misread.
    if (!area && number(0) <= 0) throw std::runtime_error(word + " needs a width");
    if (bends && points.size() < 3) throw std::runtime_error(word + " needs three points");
    traits_.push_back({feature, area ? 0 : number(0) * cell, bends ? bent(points, area) : points});
}

void Land::measure() {
    // Features that the description lacks keep this distance everywhere, so they neither block nor
    // open a way.
    constexpr float kFar = 10000;
    // The spare columns and rows let distance() read the right and lower neighbours at the border:
    // at width 2048 it reads up to column 512 of 514.
    gridWidth_ = width() / kGrid + 2;
    const int gridHeight = height() / kGrid + 2;
    for (std::vector<float>& grid : distances_)
        grid.assign(static_cast<size_t>(gridWidth_) * gridHeight, kFar);
    for (const Trait& trait : traits_)
        for (int y = 0; y < gridHeight; ++y)
            for (int x = 0; x < gridWidth_; ++x) {
                const Point p = wandering({static_cast<double>(x) * kGrid, static_cast<double>(y) * kGrid},
                                          trait.feature, seed_);
                float& known = distances_[trait.feature][static_cast<size_t>(y) * gridWidth_ + x];
                // The nearest trait wins, which joins all traits of one feature.
                known = std::min(known, static_cast<float>(toTrait(p, trait)));
            }
}

double Land::distance(Feature feature, double x, double y) const {
    // Points off the map get the value at its border.
    const double gx = std::clamp(x, 0.0, width() - 1.0) / kGrid,
                 gy = std::clamp(y, 0.0, height() - 1.0) / kGrid;
    const int column = static_cast<int>(gx), row = static_cast<int>(gy);
    const float* at = &distances_[feature][static_cast<size_t>(row) * gridWidth_ + column];
    const double u = gx - column, v = gy - row;
    // Blends the four grid points around x, y. At x = 10, gx is 2.5, so the points at 8 and 12
    // count half each.
    return (at[0] * (1 - u) + at[1] * u) * (1 - v) + (at[gridWidth_] * (1 - u) + at[gridWidth_ + 1] * u) * v;
}

bool Land::isWalkable(int column, int row) const {
    const double x = (column + 0.5) * cell, y = (row + 0.5) * cell;
    // Measured from the cell's middle: column 1 lies at 12 and is refused, column 2 at 20 passes.
    if (std::min({x, y, width() - x, height() - y}) < kBorder) return false;
    const auto inWay = [&](Feature feature) { return distance(feature, x, y) < kElbow; };
    // Asks for the whole elbow inside the feature. A bridge 2 cells wide is at most 8 pixels deep
    // and never carries anyone; 3 cells give up to 12.
    const auto on = [&](Feature feature) { return distance(feature, x, y) < -kElbow; };
    if (inWay(hills) || inWay(forest) || inWay(houses)) return false;
    if (inWay(wall) && !on(gate)) return false;
    // A gate opens only walls, and a ford or bridge only water; hills, forest and houses have
    // already refused the cell.
    return !inWay(water) || on(ford) || on(bridge);
}

double Land::belongs(const Place& city, double x, double y) const {
    constexpr double kOverlap = 26, kWander = 110;
    // The shift depends on the point and seed, not on the city, so neighbours see the same
    // wandering border.
    const double wx = x + (roughNoise(x / 120, y / 120, 4, seed_ + 21) - 0.5) * kWander,
                 wy = y + (roughNoise(x / 120, y / 120, 4, seed_ + 27) - 0.5) * kWander;
    double nearest = std::numeric_limits<double>::max();
    for (const Place& place : places_)
        if (isCity(place)) nearest = std::min(nearest, square(place.at.x - wx, place.at.y - wy));
    const double own = std::sqrt(square(city.at.x - wx, city.at.y - wy));
    // The nearest city gets 1, and others fade to 0 as they fall 26 pixels behind. With 113 to
    // this city and 100 to the nearest, the result is 0.5.
    return std::clamp(1 - (own - std::sqrt(nearest)) / kOverlap, 0.0, 1.0);
}

}  // namespace paint
