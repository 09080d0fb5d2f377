/*
 * Shows part of a sprite, by percentage, as one textured polygon. The visible outline is worked
 * out in shares of the picture, 0 to 1 from the lower left, as a rectangle or a swept fan. draw()
 * then asks the sprite for a vertex at each point and carries it into the world. The sprite
 * supplies texture, shader and blend, so colour, opacity and shader set on the bar are passed on
 * to it.
 */
#include "engine/render/progress_bar.h"

namespace engine {
namespace {

constexpr float turn = 2 * 3.14159265358979f;

struct Span {
    float low, high;
};

// As long as the share asks for, around the midpoint, pushed back where it would leave the picture.
Span barSpan(float midpoint, float rate, float share) {
    // `rate` says how far the axis follows the share: at 0 it stays full, at 1 the length is the
    // share. A share of 0.25 at rate 1 covers 0 to 0.25 around midpoint 0, and 0.375 to 0.625
    // around 0.5.
    const float length = 1 - rate + rate * share;
    const float low = std::clamp(midpoint - length / 2, 0.0f, 1 - length);
    return {low, low + length};
}

std::vector<Vec2> barOutline(Vec2 midpoint, Vec2 rate, float share) {
    const Span x = barSpan(midpoint.x, rate.x, share), y = barSpan(midpoint.y, rate.y, share);
    return {{x.low, y.low}, {x.high, y.low}, {x.high, y.high}, {x.low, y.high}};
}

// Where a ray from inside the unit square leaves it.
Vec2 edgePoint(Vec2 from, Vec2 direction) {
    const auto steps = [](float at, float way) {
        // How many times `way` fits before the wall; 1e9 stands for never. The nearer wall wins.
        return way > 0 ? (1 - at) / way : way < 0 ? -at / way : 1e9f;
    };
    return from + direction * std::min(steps(from.x, direction.x), steps(from.y, direction.y));
}

// A fan around the midpoint, clockwise from the top.
std::vector<Vec2> sweptOutline(Vec2 midpoint, float share) {
    const float end = share * turn;
    std::vector<Vec2> outline = {midpoint, {midpoint.x, 1}};
    for (const Vec2 corner : {Vec2{1, 1}, Vec2{1, 0}, Vec2{0, 0}, Vec2{0, 1}}) {
        const Vec2 way = corner - midpoint;
        // Swapped arguments make the angle 0 at the top and growing clockwise. Half a turn around
        // the centre takes in both right corners and ends at (0.5, 0).
        const float angle = std::atan2(way.x, way.y);
        if ((angle < 0 ? angle + turn : angle) < end) outline.push_back(corner);
    }
    // A full turn closes on the exact starting point, free of rounding.
    outline.push_back(share < 1 ? edgePoint(midpoint, {std::sin(end), std::cos(end)}) : outline[1]);
    return outline;
}

}  // namespace

ProgressBar* ProgressBar::create(Sprite* sprite) { return sprite ? make<ProgressBar>(sprite) : nullptr; }

ProgressBar::ProgressBar() { setAnchor({0.5f, 0.5f}); }

bool ProgressBar::init(Sprite* sprite) {
    setSprite(sprite);
    return true;
}

void ProgressBar::setSprite(Sprite* sprite) {
    // Null keeps the old sprite, which the other methods use without asking.
    if (!sprite) return;
    sprite_ = sprite;
    beKeeper();
    setContentSize(sprite->contentSize());
}

void ProgressBar::eachKept(const Kept& tell) {
    Node::eachKept(tell);
    tell(sprite_, false);
}

void ProgressBar::setColour(Colour colour) {
    Node::setColour(colour);
    sprite_->setColour(colour);
}

void ProgressBar::setOpacity(int opacity) {
    Node::setOpacity(opacity);
    sprite_->setOpacity(opacity);
}

void ProgressBar::setShader(Shader* shader) {
    Node::setShader(shader);
    sprite_->setShader(shader);
}

std::vector<Vec2> ProgressBar::shownOutline() const {
    const float share = percentage_ / 100;
    if (kind_ == ProgressKind::bar) return barOutline(midpoint_, changeRate_, share);
    if (!reversed_) return sweptOutline(midpoint_, share);
    // Mirroring the midpoint, sweeping clockwise and mirroring the points back gives a
    // counter-clockwise sweep around the true midpoint.
    std::vector<Vec2> mirrored = sweptOutline({1 - midpoint_.x, midpoint_.y}, share);
    for (Vec2& point : mirrored) point.x = 1 - point.x;
    return mirrored;
}

void ProgressBar::draw(Renderer& renderer, const Affine& world) {
    // At zero nothing is drawn, even for a bar whose rate below 1 would leave some length.
    if (percentage_ <= 0 || !sprite_->texture()) return;
    std::vector<Vertex> fan;
    for (const Vec2 point : shownOutline()) {
        Vertex vertex = sprite_->vertexAt(point);
        const Vec2 at = world.apply(Vec2{vertex.x, vertex.y});
        vertex.x = at.x;
        vertex.y = at.y;
        fan.push_back(vertex);
    }
    renderer.draw({sprite_->texture(), sprite_->shader(), sprite_->blend()}, Primitive::triangleFan,
                  fan.data(), fan.size());
}

}  // namespace engine
