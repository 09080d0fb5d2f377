// A picture in memory: a cairo surface that cleans up after itself and can be written as PNG or JPG.
#pragma once

#include <cairo.h>

#include <algorithm>
#include <cstdint>
#include <string>
#include <vector>

namespace paint {

struct Colour {
    double r = 0, g = 0, b = 0, a = 1;
};

constexpr Colour rgb(uint32_t hex, double alpha = 1) {
    return {(hex >> 16 & 255) / 255.0, (hex >> 8 & 255) / 255.0, (hex & 255) / 255.0, alpha};
}

inline Colour mix(const Colour& a, const Colour& b, double t) {
    return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t};
}

// Of a part of a picture: its right and bottom lie just outside.
struct Edges {
    int left = 0, top = 0, right = 0, bottom = 0;
    int width() const { return right - left; }
    int height() const { return bottom - top; }
};

class Canvas {
  public:
    Canvas(int width, int height);
    ~Canvas();
    Canvas(const Canvas&) = delete;
    Canvas& operator=(const Canvas&) = delete;

    int width() const { return width_; }
    int height() const { return height_; }
    cairo_t* pen() const { return pen_; }
    cairo_surface_t* surface() const { return surface_; }

    // Premultiplied ARGB words. Call touched() after writing to them.
    uint32_t* row(int y) { return pixels_ + static_cast<size_t>(y) * stride_; }
    void touched();

    // Lays a colour over one pixel.
    void blend(int x, int y, const Colour& colour) {
        uint32_t& pixel = row(y)[x];
        const double keep = 1 - colour.a, add = colour.a * 255;
        auto channel = [&](int shift, double value) {
            const double mixed = (pixel >> shift & 255) * keep + std::clamp(value, 0.0, 1.0) * add;
            return static_cast<uint32_t>(std::min(255.0, mixed + 0.5)) << shift;
        };
        pixel = channel(24, 1) | channel(16, colour.r) | channel(8, colour.g) | channel(0, colour.b);
    }
    void draw(const Canvas& other, double x, double y, double alpha = 1);
    // Only that part of the other, with its corner at x, y.
    void drawPart(const Canvas& other, const Edges& part, int x, int y);
    // Of everything that is not clear; one pixel when all is.
    Edges edges();

    std::string png() const;
    std::string jpg(int quality = 90) const;

  private:
    int width_, height_;
    cairo_surface_t* surface_;
    cairo_t* pen_;
    uint32_t* pixels_ = nullptr;
    int stride_ = 0;  // words from row to row
};

// Three box blurs in a row, close to a bell curve. Edges repeat, so that what the border cuts looks cut.
void blur(std::vector<float>& values, int width, int height, int radius);

// Lays a soft copy of what `shape` covers under it onto `target`.
void castShadow(Canvas& target, const Canvas& shape, double dx, double dy, int radius, const Colour& colour);

}  // namespace paint
