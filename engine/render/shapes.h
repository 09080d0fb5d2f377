#pragma once
// Lines and filled shapes, for nodes that draw themselves. Points are the node's own; a line is as wide
// whatever the node's scale.

#include <vector>

#include "engine/render/renderer.h"

namespace engine {

struct Pen {
    ColourA colour;
    float width = 1;
    Blend blend = {};
};

class Shapes {
  public:
    Shapes(Renderer& renderer, const Affine& world) : renderer_(renderer), world_(world) {}

    void line(Vec2 from, Vec2 to, const Pen& pen) { path({from, to}, pen); }
    void path(const std::vector<Vec2>& points, const Pen& pen, bool closed = false);
    void rect(const Rect& rect, const Pen& pen);
    // Quadratic: drawn towards the control point, but not through it.
    void bezier(Vec2 from, Vec2 control, Vec2 to, const Pen& pen);

    void fillRect(const Rect& rect, ColourA colour, Blend blend = {});
    // Convex, in the order of its corners.
    void fillPolygon(const std::vector<Vec2>& points, ColourA colour, Blend blend = {});
    void fillStrip(const std::vector<Vec2>& points, ColourA colour, Blend blend = {});

  private:
    void fill(Primitive primitive, const std::vector<Vec2>& points, ColourA colour, Blend blend);
    Renderer& renderer_;
    Affine world_;
};

}  // namespace engine
