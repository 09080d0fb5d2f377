// Paints shapes as if they were solid things: lit softly from above, with grain and an ink outline.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "content/paint/art.h"

namespace paint {

// Names that drawings use for what differs from person to person ("skin", "cloth"), and what they are here.
using Dress = std::map<std::string, std::string>;

struct Area {
    int x, y, width, height;
};

class Brush {
  public:
    // Drawing coordinates are pixels until place() or fit() changes that.
    Brush(Canvas& canvas, const Art& art);

    // A square of 100 by 100 lands at x, y with this size and angle (degrees, round its middle).
    void place(double x, double y, double size, double turn = 0);
    void stretch(double x, double y, double width, double height);
    // The drawing, whatever room it takes, fills a box: centred, or standing on its floor.
    void fitDrawing(const std::string& drawing, double x, double y, double width, double height,
                    bool standing = false);
    void pixels();  // back to pixel coordinates

    void draw(const std::string& drawing, const Dress& dress = {});
    void draw(const Shape& shape, const Dress& dress = {});
    // Lettering, centred on x, y in the present coordinates.
    void write(const std::string& text, double x, double y, double size, const std::string& material,
               double line = 2);

    void setMatrix(const cairo_matrix_t& matrix) { matrix_ = matrix; }
    const cairo_matrix_t& matrix() const { return matrix_; }

  private:
    struct Silhouette {
        Area area{};
        std::vector<float> cover;
    };

    Area areaOf(const Shape& shape, double room) const;
    void keepInside(const Area& area, std::vector<float>& cover) const;
    void paint(const Shape& shape, const Material& material);

    Canvas& canvas_;
    const Art& art_;
    cairo_matrix_t matrix_;
    Silhouette silhouette_;  // of the last shape that others may stay inside of
};

}  // namespace paint
