/*
 * Keeps a node's place and look and draws the tree below it. Setters that affect the place only
 * mark the local transform as stale, and localTransform() works it out when next asked. Drawing
 * passes world transforms down from parent to child, while worldTransform() climbs the parents,
 * for questions asked outside drawing.
 */
#include "engine/scene/node.h"

#include <algorithm>

#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/render/shader.h"

namespace engine {
namespace {

constexpr float degree = 3.14159265358979f / 180;

}  // namespace

Node* Node::create() { return make<Node>(); }
Node::Node() = default;

Node::~Node() {
    // The runner and the keepers know the node by its address, so it has to leave them before it
    // is gone.
    if (runnerSlot_ >= 0) actionRunner().remove(this);
    if (isKeeper_) allKeepers().erase(this);
    // Children may outlive this node through other references and must not climb to a parent that
    // no longer exists.
    for (const Ref<Node>& child : children_) child->parent_ = nullptr;
}

void Node::setPosition(Vec2 position) {
    position_ = position;
    localStale_ = true;
}

void Node::setAnchor(Vec2 anchor) {
    anchor_ = anchor;
    localStale_ = true;
}

void Node::setIgnoresAnchor(bool ignores) {
    ignoresAnchor_ = ignores;
    localStale_ = true;
}

void Node::setContentSize(Size size) {
    size_ = size;
    localStale_ = true;
}

void Node::setScale(float x, float y) {
    scaleX_ = x;
    scaleY_ = y;
    localStale_ = true;
}

void Node::setRotation(float x, float y) {
    rotationX_ = x;
    rotationY_ = y;
    localStale_ = true;
}

// Clamped before narrowing, since 300 would otherwise wrap to 44.
void Node::setOpacity(int opacity) { opacity_ = static_cast<uint8_t>(std::clamp(opacity, 0, 255)); }

void Node::setShader(Shader* shader) { shader_ = shader; }

bool Node::visibleInTree() const {
    for (const Node* node = this; node; node = node->parent_) {
        if (!node->visible_) return false;
    }
    return true;
}

ColourA Node::tint() const {
    if (!opacityModifiesColour_ || opacity_ == 255) return {colour_, opacity_};
    // For premultiplied colours, fading has to darken them too: 200 at opacity 128 becomes 100.
    const auto darken = [this](uint8_t part) { return static_cast<uint8_t>(part * opacity_ / 255); };
    return {darken(colour_.r), darken(colour_.g), darken(colour_.b), opacity_};
}

Affine Node::localTransform() const {
    if (!localStale_) return local_;
    const Vec2 anchor = anchorInPoints();
    // Adds the anchor that is taken off again below, so at scale 1 without rotation the position
    // is the lower left corner.
    const Vec2 at = ignoresAnchor_ ? position_ + anchor : position_;
    local_ = {scaleX_, 0, 0, scaleY_, at.x, at.y};
    if (rotationX_ != 0 || rotationY_ != 0) {
        // Negated because positive angles turn clockwise while y points up. Unequal angles skew
        // the node.
        const float x = -rotationX_ * degree, y = -rotationY_ * degree;
        local_.a = std::cos(y) * scaleX_;
        local_.b = std::sin(y) * scaleX_;
        local_.c = -std::sin(x) * scaleY_;
        local_.d = std::cos(x) * scaleY_;
    }
    // Shifts the origin so that the anchor point lands on `at`: with scale 2, an anchor of 50 and
    // `at` 50, tx becomes -50.
    local_.tx -= local_.a * anchor.x + local_.c * anchor.y;
    local_.ty -= local_.b * anchor.x + local_.d * anchor.y;
    localStale_ = false;
    return local_;
}

Affine Node::worldTransform() const {
    Affine world = localTransform();
    for (const Node* node = parent_; node; node = node->parent_) world = node->localTransform() * world;
    return world;
}

Vec2 Node::toNode(const Touch* touch) const { return toNode(touch->location()); }

Rect Node::boundingBox() const { return localTransform().apply(Rect({}, contentSize())); }

Rect Node::worldBox() const { return worldTransform().apply(Rect({}, contentSize())); }

void Node::pause() {
    paused_ = true;
    applyPause();
}

void Node::resume() {
    paused_ = false;
    applyPause();
}

void Node::visit(Renderer& renderer, const Affine& parent) {
    if (!visible_) return;
    const Affine world = parent * localTransform();
    if (children_.empty()) {
        draw(renderer, world);
        return;
    }
    sortChildren();
    // One index serves both loops, which needs the children sorted by z: with -2, 0 and 3, the
    // first is drawn below this node and the others above it.
    size_t next = 0;
    while (next < children_.size() && children_[next]->z_ < 0) children_[next++]->visit(renderer, world);
    draw(renderer, world);
    while (next < children_.size()) children_[next++]->visit(renderer, world);
}

}  // namespace engine
