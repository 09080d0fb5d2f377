// The drawings and materials that pictures are made of, read from the text files in content/art.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "content/paint/canvas.h"

namespace paint {

// How a surface takes the light: its colours from shadow to shine, its gloss and its grain.
struct Material {
    Colour ramp[4];
    double gloss = 0;
    double grain = 0;
    double grainWidth = 1, grainHeight = 1;
};

// Steps of an outline in a square of 100 by 100, y downwards.
struct Step {
    char kind;  // M, L, C, Z, as in SVG; O: ellipse (centre, radii); R: rectangle (place, size, corner)
    double v[6];
};
using Path = std::vector<Step>;

struct Shape {
    std::string material;
    Path path;
    double bevel = 5;   // how far the edge is rounded
    double line = 1.6;  // width of the ink outline; 0: none
    double stroke = 0;  // above 0: the path is a line of this width instead of an area
    double alpha = 1;
    double soft = 0;      // blurs the shape itself: glows, cheeks, shadows
    double turn = 0;      // degrees round the middle
    bool mirror = false;  // also drawn on the other side of x = 50
    bool inside = false;  // cut to the last shape without this flag
};

class Art {
  public:
    // Throws with file and line when a text can't be understood.
    explicit Art(const std::string& folder);

    const Material& material(const std::string& name) const;
    bool has(const std::string& drawing) const { return drawings_.count(drawing) > 0; }
    const std::vector<Shape>& drawing(const std::string& name) const;
    // How many drawings NAME.1, NAME.2 and so on there are.
    int variants(const std::string& name) const;

  private:
    void readMaterials(const std::string& file);
    void readDrawings(const std::string& file);

    std::map<std::string, Material> materials_;
    std::map<std::string, std::vector<Shape>> drawings_;
};

Path parsePath(const std::string& text);
Path roundedBox(double x, double y, double width, double height, double corner);

}  // namespace paint
