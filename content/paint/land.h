// A country where battles are fought, read from a short description: where one can walk, what stands where,
// and the pictures of it. All of them come from the same shapes, so that what looks like water is water.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "content/paint/painter.h"

namespace paint {

enum Feature { water, ford, bridge, road, hills, forest, crops, wall, gate, houses, featureCount };

struct Point {
    double x, y;
};

struct Place {
    int type, id, belong;
    Point at, door;
};

// One line of the description, in pixels from the upper left corner.
struct Trait {
    Feature feature;
    double width;  // of lines; 0: an area
    std::vector<Point> line;
};

class Land {
  public:
    static constexpr int cell = 8;

    // Throws with the line's number when the description can't be understood.
    explicit Land(const std::string& description);

    int columns() const { return columns_; }
    int rows() const { return rows_; }
    int width() const { return columns_ * cell; }
    int height() const { return rows_ * cell; }
    uint32_t seed() const { return seed_; }
    bool isWinter() const { return winter_; }
    const std::vector<Place>& places() const { return places_; }
    const std::vector<Trait>& traits() const { return traits_; }

    // Pixels to the feature's edge, below 0 inside it.
    double distance(Feature feature, double x, double y) const;
    bool isWalkable(int column, int row) const;
    // From 0 to 1: how far a place belongs to a city. Neighbours overlap, so that no seam shows between them.
    double belongs(const Place& city, double x, double y) const;

  private:
    void readLine(const std::string& line);
    void measure();

    int columns_ = 0, rows_ = 0, gridWidth_ = 0;
    uint32_t seed_ = 1;
    bool winter_ = false;
    std::vector<Place> places_;
    std::vector<Trait> traits_;
    std::array<std::vector<float>, featureCount> distances_;
};

inline bool isCity(const Place& place) { return place.type <= 3 || place.type == 10; }

// What the country looks like in a player's hands, or in his enemy's.
std::string paintLand(const Land& land, bool players, const Art& art);
// What one sees of it on the screen, for pictures of the game's menus; of a battlefield all, with its cities.
void paintView(Canvas& canvas, const Request& request, const Land& land, const Art& art);
std::string paintMask(const Land& land, const Place& city);

}  // namespace paint
