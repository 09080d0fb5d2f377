/*
 * Turns lines, curves and filled shapes into coloured vertices without a texture and hands them to
 * the renderer. Points pass through world_ first; rect() and bezier() reduce to path(), which
 * gives its segments one quad each. Paths and filled rectangles can share a batch, while polygons
 * and strips go through fill() and cost a draw call each.
 */
#include "engine/render/shapes.h"

namespace engine {
namespace {

constexpr int bezierSegments = 20;
// Sharper corners than this are cut, or their tips would shoot far out.
constexpr float longestTip = 4;

// Zero for coinciding points, rather than a division by zero.
Vec2 direction(Vec2 from, Vec2 to) {
    const Vec2 way = to - from;
    const float length = way.length();
    return length > 0 ? way * (1 / length) : Vec2();
}

// From a point of the path to the edge of the line on its left, for a width of 2.
Vec2 edgeOffset(Vec2 arriving, Vec2 leaving) {
    const Vec2 sum = arriving + leaving;
    const float length = sum.length();
    // The path turns straight back, so the sum has no direction to use.
    if (length < 1e-3f) return {-arriving.y, arriving.x};
    const Vec2 normal = Vec2{-sum.y, sum.x} * (1 / length);
    const float sharpness = length / 2;  // cosine of half the bend
    // Longer at corners, to keep the line's width: right then up gives a sum of (1, 1), a
    // sharpness of 0.707 and an offset of (-1, 1). The limit takes effect at bends beyond about
    // 151 degrees.
    return normal * std::min(1 / sharpness, longestTip);
}

Vertex plain(Vec2 at, ColourA colour) { return {at.x, at.y, colour, 0, 0}; }

}  // namespace

void Shapes::path(const std::vector<Vec2>& points, const Pen& pen, bool closed) {
    std::vector<Vec2> at;
    for (const Vec2 point : points) {
        const Vec2 placed = world_.apply(point);
        // Repeated points would have no direction. Since points are placed before widening, world_
        // does not scale the pen's width.
        if (at.empty() || placed != at.back()) at.push_back(placed);
    }
    if (closed && at.size() > 1 && at.front() == at.back()) at.pop_back();
    const size_t count = at.size();
    if (count < 2) return;
    std::vector<Vec2> offsets(count);
    for (size_t i = 0; i < count; ++i) {
        const Vec2 before = direction(at[(i + count - 1) % count], at[i]);
        const Vec2 after = direction(at[i], at[(i + 1) % count]);
        // Open ends have one neighbour, so its direction counts twice and the end is cut square.
        const bool first = !closed && i == 0, last = !closed && i == count - 1;
        offsets[i] = edgeOffset(first ? after : before, last ? before : after) * (pen.width / 2);
    }
    std::vector<Quad> quads;
    // Four points give three quads, or four when closed. Neighbours share their offsets, so
    // corners have no gaps.
    for (size_t i = 0; i + 1 < count + (closed ? 1 : 0); ++i) {
        const size_t next = (i + 1) % count;
        quads.push_back(
            {{plain(at[i] - offsets[i], pen.colour), plain(at[next] - offsets[next], pen.colour),
              plain(at[i] + offsets[i], pen.colour), plain(at[next] + offsets[next], pen.colour)}});
    }
    renderer_.draw({nullptr, nullptr, pen.blend}, quads.data(), quads.size());
}

void Shapes::rect(const Rect& rect, const Pen& pen) {
    path({rect.origin, {rect.right(), rect.bottom()}, {rect.right(), rect.top()}, {rect.left(), rect.top()}},
         pen, true);
}

void Shapes::bezier(Vec2 from, Vec2 control, Vec2 to, const Pen& pen) {
    std::vector<Vec2> points;
    for (int i = 0; i <= bezierSegments; ++i) {
        const float t = static_cast<float>(i) / bezierSegments, rest = 1 - t;
        // The weights add up to 1; halfway they are 0.25, 0.5 and 0.25.
        points.push_back(from * (rest * rest) + control * (2 * rest * t) + to * (t * t));
    }
    path(points, pen);
}

void Shapes::fillRect(const Rect& rect, ColourA colour, Blend blend) {
    const Vec2 corners[] = {
        rect.origin, {rect.right(), rect.bottom()}, {rect.left(), rect.top()}, {rect.right(), rect.top()}};
    Quad quad;
    for (int i = 0; i < 4; ++i) quad.corners[i] = plain(world_.apply(corners[i]), colour);
    renderer_.draw({nullptr, nullptr, blend}, &quad, 1);
}

// Triangles fan out from the first point, so the outline should be convex.
void Shapes::fillPolygon(const std::vector<Vec2>& points, ColourA colour, Blend blend) {
    fill(Primitive::triangleFan, points, colour, blend);
}

void Shapes::fillStrip(const std::vector<Vec2>& points, ColourA colour, Blend blend) {
    fill(Primitive::triangleStrip, points, colour, blend);
}

void Shapes::fill(Primitive primitive, const std::vector<Vec2>& points, ColourA colour, Blend blend) {
    std::vector<Vertex> vertices;
    for (const Vec2 point : points) vertices.push_back(plain(world_.apply(point), colour));
    renderer_.draw({nullptr, nullptr, blend}, primitive, vertices.data(), vertices.size());
}

}  // namespace engine
