/*
 * Small value types whose operators give new values and leave their operands alone. A Rect is kept
 * as its lower left corner and its extent, and the edges are worked out from these on demand.
 * Affine maps points and, by way of the four corners, rectangles; a product chains two transforms
 * and inverse() leads back. Comparisons are exact, with no tolerance for float rounding.
 */
#pragma once
// Points, sizes, rectangles, colours and 2D transforms. Coordinates grow upwards from the lower left.

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace engine {

struct Vec2 {
    float x = 0, y = 0;
    friend Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
    friend Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
    friend Vec2 operator*(Vec2 a, float k) { return {a.x * k, a.y * k}; }
    friend bool operator==(Vec2 a, Vec2 b) { return a.x == b.x && a.y == b.y; }
    friend bool operator!=(Vec2 a, Vec2 b) { return !(a == b); }
    float length() const { return std::sqrt(x * x + y * y); }
};

struct Size {
    float width = 0, height = 0;
    friend bool operator==(Size a, Size b) { return a.width == b.width && a.height == b.height; }
    friend bool operator!=(Size a, Size b) { return !(a == b); }
};

// Nothing here turns a negative extent round: right() would then lie left of left(), and
// contains() would hold for no point.
struct Rect {
    Vec2 origin;
    Size size;
    constexpr Rect() = default;
    constexpr Rect(Vec2 at, Size extent) : origin(at), size(extent) {}
    constexpr Rect(float x, float y, float width, float height) : origin{x, y}, size{width, height} {}

    float left() const { return origin.x; }
    float bottom() const { return origin.y; }
    float right() const { return origin.x + size.width; }
    float top() const { return origin.y + size.height; }
    Vec2 centre() const { return {origin.x + size.width / 2, origin.y + size.height / 2}; }
    // The edges belong to the rectangle, so a point on the border between two neighbours is in
    // both.
    bool contains(Vec2 p) const { return p.x >= left() && p.x <= right() && p.y >= bottom() && p.y <= top(); }
    // Touching is enough: 0 to 10 meets 10 to 20, though their intersection has no width.
    bool intersects(const Rect& o) const {
        return left() <= o.right() && o.left() <= right() && bottom() <= o.top() && o.bottom() <= top();
    }
    // An empty rectangle counts as a point, not as nothing: (5, 5, 1, 1) united with a default
    // Rect gives (0, 0, 6, 6).
    Rect united(const Rect& o) const {
        const float x = std::min(left(), o.left()), y = std::min(bottom(), o.bottom());
        return {x, y, std::max(right(), o.right()) - x, std::max(top(), o.top()) - y};
    }
    // Empty (zero size) where the two do not meet.
    Rect intersection(const Rect& o) const {
        // For 0 to 4 and 6 to 9, x is 6 and the width 4 - 6 is raised to 0.
        const float x = std::max(left(), o.left()), y = std::max(bottom(), o.bottom());
        return {x, y, std::max(0.0f, std::min(right(), o.right()) - x),
                std::max(0.0f, std::min(top(), o.top()) - y)};
    }
    friend bool operator==(const Rect& a, const Rect& b) { return a.origin == b.origin && a.size == b.size; }
};

struct Colour {
    uint8_t r = 255, g = 255, b = 255;
    friend bool operator==(Colour a, Colour b) { return a.r == b.r && a.g == b.g && a.b == b.b; }
    friend bool operator!=(Colour a, Colour b) { return !(a == b); }
};

struct ColourA {
    uint8_t r = 255, g = 255, b = 255, a = 255;
    constexpr ColourA() = default;
    constexpr ColourA(uint8_t red, uint8_t green, uint8_t blue, uint8_t alpha) : r(red), g(green), b(blue), a(alpha) {}
    constexpr ColourA(Colour colour, uint8_t alpha) : r(colour.r), g(colour.g), b(colour.b), a(alpha) {}
    Colour opaque() const { return {r, g, b}; }
    friend bool operator==(ColourA x, ColourA y) { return x.opaque() == y.opaque() && x.a == y.a; }
};

// Maps (x, y) to (a x + c y + tx, b x + d y + ty).
struct Affine {
    // The identity by default. Translation aside, (a, b) is where the x axis goes and (c, d) where
    // the y axis goes.
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    Vec2 apply(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    // The transform that applies `inner` first, then this one.
    Affine operator*(const Affine& inner) const {
        // The order matters: translation(10, 0) * scaling(2, 2) takes x = 3 to 16, the reverse
        // product takes it to 26.
        return {a * inner.a + c * inner.b,        b * inner.a + d * inner.b,
                a * inner.c + c * inner.d,        b * inner.c + d * inner.d,
                a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
    }
    // A transform that flattens everything has no inverse: gives the identity.
    Affine inverse() const;
    // The box around the transformed rectangle.
    Rect apply(const Rect& rect) const;
    static Affine translation(float x, float y) { return {1, 0, 0, 1, x, y}; }
    static Affine scaling(float x, float y) { return {x, 0, 0, y, 0, 0}; }
};

}  // namespace engine
