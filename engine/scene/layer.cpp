/*
 * Provides window-sized nodes that can take touches and keys, a filled layer, and the scene at the
 * root. Touch and key settings are stored at once but reach the dispatchers only while the layer
 * is running: onEnter() applies them and onLeave() withdraws them. The filled layer computes a
 * colour for each corner and leaves the blending between them to the graphics card.
 */
#include "engine/scene/layer.h"

#include "engine/app/director.h"
#include "engine/input/keys.h"

namespace engine {

Layer* Layer::create() { return make<Layer>(); }

Layer::Layer() {
    // The centre serves as the pivot for scale and rotation, while the position still gives the
    // lower left corner.
    setAnchor({0.5f, 0.5f});
    setIgnoresAnchor(true);
    setContentSize(director().windowSize());
}

void Layer::setTouchEnabled(bool enabled) {
    if (touchEnabled_ == enabled) return;
    touchEnabled_ = enabled;
    // Off stage the flag is enough, as onEnter() registers from it.
    if (!running()) return;
    enabled ? registerTouch() : touches().remove(this);
}

void Layer::setTouchPriority(int priority, bool swallow) {
    touchPriority_ = priority;
    swallowsTouches_ = swallow;
    if (running() && touchEnabled_) registerTouch();
}

void Layer::setTouchMode(TouchMode mode) {
    touchMode_ = mode;
    if (running() && touchEnabled_) registerTouch();
}

void Layer::registerTouch() {
    if (touchMode_ == TouchMode::standard)
        touches().addStandard(this, touchPriority_);
    else
        touches().addTargeted(this, touchPriority_, swallowsTouches_);
}

void Layer::setKeysEnabled(bool enabled) {
    keysEnabled_ = enabled;
    if (!running()) return;
    enabled ? keys().add(this) : keys().remove(this);
}

void Layer::onEnter() {
    if (touchEnabled_) registerTouch();
    if (keysEnabled_) keys().add(this);
    Node::onEnter();
}

void Layer::onLeave() {
    // Both are withdrawn whatever the settings, which stay as they are, so the layer registers
    // again when it next enters.
    touches().remove(this);
    keys().remove(this);
    Node::onLeave();
}

ColourLayer* ColourLayer::create(ColourA colour) { return create(colour, director().windowSize()); }

ColourLayer* ColourLayer::create(ColourA colour, Size size) {
    auto* layer = make<ColourLayer>();
    layer->setContentSize(size);
    // The node keeps alpha apart from colour, as its opacity; tint() joins them again when
    // drawing.
    layer->setColour(colour.opaque());
    layer->setOpacity(colour.a);
    return layer;
}

ColourLayer* ColourLayer::createGradient(ColourA start, ColourA end, Vec2 direction) {
    ColourLayer* layer = create(start);
    layer->gradient_ = true;
    layer->end_ = end;
    layer->direction_ = direction;
    return layer;
}

void ColourLayer::draw(Renderer& renderer, const Affine& world) {
    const Size size = contentSize();
    const Vec2 corners[] = {{0, 0}, {size.width, 0}, {0, size.height}, {size.width, size.height}};
    // The furthest that a corner can lie along the direction, so dividing by it makes the
    // direction's length irrelevant. A zero direction skips the gradient, which avoids dividing by
    // zero and leaves the start colour.
    const float reach = std::abs(direction_.x) + std::abs(direction_.y);
    Quad quad;
    for (size_t i = 0; i < 4; ++i) {
        ColourA colour = tint();
        if (gradient_ && reach > 0) {
            // How far the corner lies along the direction, 0 to 1.
            const Vec2 side{corners[i].x > 0 ? 1.0f : -1.0f, corners[i].y > 0 ? 1.0f : -1.0f};
            // For direction (0, -1) the upper corners get 0, the start, and the lower ones 1, the
            // end. For (1, 1) the lower right corner gets 0.5.
            const float part = ((side.x * direction_.x + side.y * direction_.y) / reach + 1) / 2;
            const auto mix = [part](uint8_t a, uint8_t b) {
                // The difference is taken as int, so it may be negative: 200 to 100 at 0.5 gives
                // 150.
                return static_cast<uint8_t>(static_cast<float>(a) + static_cast<float>(b - a) * part);
            };
            colour = {mix(colour.r, end_.r), mix(colour.g, end_.g), mix(colour.b, end_.b),
                      mix(colour.a, end_.a)};
        }
        const Vec2 at = world.apply(corners[i]);
        quad.corners[i] = {at.x, at.y, colour, 0, 0};
    }
    renderer.draw(material(nullptr), &quad, 1);
}

Scene* Scene::create() { return make<Scene>(); }

Scene* Scene::createWith(Node* content) {
    Scene* scene = create();
    scene->addChild(content);
    return scene;
}

Scene::Scene() {
    setAnchor({0.5f, 0.5f});
    setIgnoresAnchor(true);
    setContentSize(director().windowSize());
}

}  // namespace engine
