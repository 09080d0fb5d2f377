/*
 * Moves a container behind a fixed window, driven by a finger, by a glide that slows down, or by a
 * timed animation. The touch methods follow one finger and keep its last move as the speed; on
 * release the view glides on or comes to rest, and settle() springs back what lies past the ends.
 * Positions change only in moveContainer(), which keeps hard ends and reports through didScroll().
 * motion_ tells what the shared timer drives; delegates may change it during a call, so glide()
 * and comeToRest() read it again afterwards.
 */
#include "engine/ui/scroll_view.h"

#include "engine/ui/sizes.h"

namespace engine {
namespace {

// A finger that stays within this many points is tapping.
constexpr float tapReach = 10;
// Of the glide's speed, what is left after each frame; below the end speed it stops.
constexpr float friction = 0.95f, endSpeed = 1;
// How far past the ends a glide may carry, as a part of the window.
constexpr float elasticPart = 0.2f;
constexpr char motionTimer[] = "scroll motion";

bool isInWindow(const ScrollView& view, const Touch* touch) {
    return Rect({}, view.contentSize()).contains(view.toNode(touch));
}

}  // namespace

ScrollView* ScrollView::create(Size window, Node* container) { return make<ScrollView>(window, container); }

ScrollView::ScrollView() { setTouchPriority(0, false); }

bool ScrollView::init(Size window, Node* container) {
    setContentSize(window);
    setContainer(container ? container : Node::create());
    setTouchEnabled(true);
    return true;
}

// A null container is ignored, so container_ stays set once init() has run and the other methods
// use it unchecked.
void ScrollView::setContainer(Node* container) {
    if (!container || container == container_) return;
    if (container_) Layer::removeChild(container_);
    container_ = container;
    container->setIgnoresAnchor(false);
    container->setAnchor({0, 0});
    // Through Layer, because this class's own addChild() would put the container into itself.
    Layer::addChild(container, container->z(), container->tag());
}

void ScrollView::setContainerSize(Size size) { container_->setContentSize(size); }

Size ScrollView::containerSize() const { return shownSize(container_); }

Vec2 ScrollView::offset() const { return container_->position(); }

Vec2 ScrollView::minOffset() const {
    const Size window = contentSize(), inner = containerSize();
    return {window.width - inner.width, window.height - inner.height};
}

Vec2 ScrollView::maxOffset() const { return {0, 0}; }

Vec2 ScrollView::inRange(Vec2 offset) const {
    const Vec2 low = minOffset(), high = maxOffset();
    // Where the container is smaller than the window the bounds cross: left and top win.
    return {std::min(std::max(offset.x, low.x), high.x), std::max(std::min(offset.y, high.y), low.y)};
}

void ScrollView::setOffset(Vec2 offset) {
    stopScrolling();
    moveContainer(offset);
}

void ScrollView::moveContainer(Vec2 offset) {
    if (!bounces_) offset = inRange(offset);
    if (offset == container_->position()) return;
    container_->setPosition(offset);
    didScroll();
}

void ScrollView::didScroll() {
    // The delegate may let go of the view; this keeps it alive until the call is over.
    const Ref<ScrollView> self(this);
    if (auto delegate = delegate_.hold()) delegate->scrolled(this);
}

void ScrollView::setOffsetAnimated(Vec2 offset, float seconds) {
    from_ = container_->position();
    to_ = offset;
    elapsed_ = 0;
    duration_ = seconds;
    startMotion(Motion::animation);
}

void ScrollView::startMotion(Motion motion) {
    motion_ = motion;
    schedule(motionTimer, 0, [this](float seconds) { step(seconds); });
}

void ScrollView::stopScrolling() {
    if (motion_ == Motion::none) return;
    motion_ = Motion::none;
    unschedule(motionTimer);
}

void ScrollView::step(float seconds) {
    const Ref<ScrollView> self(this);
    if (motion_ == Motion::animation) animate(seconds);
    if (motion_ == Motion::glide) glide();
}

void ScrollView::animate(float seconds) {
    elapsed_ += seconds;
    const float part = duration_ > 0 ? std::min(elapsed_ / duration_, 1.0f) : 1;
    // Stops before the last move, so that a motion the delegate starts from there is not stopped
    // along with this one.
    if (part == 1) stopScrolling();
    moveContainer(part == 1 ? to_ : from_ + (to_ - from_) * part);
}

void ScrollView::glide() {
    const Size window = contentSize();
    const Vec2 elastic = bounces_ ? Vec2{window.width * elasticPart, window.height * elasticPart} : Vec2{};
    const Vec2 wanted = container_->position() + speed_;
    const Vec2 rest = restFrom(wanted);
    // With a window 500 high and offsets from -500 to 0, a wanted y of 130 is held at 100. That
    // differs from what was wanted, so the glide ends there and springs back to 0.
    const Vec2 next = {std::clamp(wanted.x, rest.x - elastic.x, rest.x + elastic.x),
                       std::clamp(wanted.y, rest.y - elastic.y, rest.y + elastic.y)};
    speed_ = speed_ * friction;
    moveContainer(next);
    if (motion_ != Motion::glide) return;  // the delegate took over

    const bool slow = std::abs(speed_.x) <= endSpeed && std::abs(speed_.y) <= endSpeed;
    if (slow || next != wanted) comeToRest();
}

// The delegate hears of the stop before the spring back. If it starts a motion or a drag of its
// own, settle() must not override that.
void ScrollView::comeToRest() {
    const Ref<ScrollView> self(this);
    stopScrolling();
    if (auto delegate = delegate_.hold()) delegate->scrollStopped(this);
    if (motion_ == Motion::none && !dragging_) settle();
}

// The animation ends without comeToRest(), so scrollStopped is not sent a second time.
void ScrollView::settle() {
    const Vec2 rest = restFrom(offset());
    if (rest != offset()) setOffsetAnimated(rest);
}

// A vertical view at (30, 40) whose range ends at (0, 0) rests at (30, 0): across its direction
// nothing is corrected.
Vec2 ScrollView::restFrom(Vec2 offset) const { return offset + alongDirection(inRange(offset) - offset); }

Vec2 ScrollView::alongDirection(Vec2 move) const {
    if (direction_ == ScrollDirection::horizontal) return {move.x, 0};
    if (direction_ == ScrollDirection::vertical) return {0, move.y};
    return move;
}

bool ScrollView::touchBegan(Touch* touch) {
    if (!visibleInTree() || !isInWindow(*this, touch) || isClippedAway(this, touch)) return false;
    // A second finger is kept from what lies behind, but moves nothing.
    if (touched() && !isTouchedBy(touch)) return true;
    finger_ = touch->id();
    dragging_ = false;
    touchStart_ = lastTouch_ = toNode(touch);
    speed_ = {};
    // Must be read before stopScrolling() clears it: touchEnded() needs it to report a motion that
    // this finger caught.
    wasMoving_ = motion_ != Motion::none;
    stopScrolling();
    return true;
}

void ScrollView::touchMoved(Touch* touch) {
    if (!isTouchedBy(touch)) return;
    const Vec2 at = toNode(touch);
    const Vec2 move = alongDirection(at - lastTouch_);
    // Kept up even before the drag starts and outside the window, so the container does not jump.
    // With moves of 4 points each, the third passes the reach at 12 and moves the container by 4,
    // not 12.
    lastTouch_ = at;
    if (!dragging_ && alongDirection(at - touchStart_).length() < tapReach) return;
    dragging_ = true;
    if (!isInWindow(*this, touch)) return;  // the container waits until the finger comes back
    speed_ = move;
    moveContainer(container_->position() + move);
}

// Inside the range a drag turns into a glide; past the ends it springs back at once. A tap that
// caught a moving container comes to rest too, while one on a still container reports nothing.
void ScrollView::touchEnded(Touch* touch) {
    if (!isTouchedBy(touch)) return;
    const bool dragged = dragging_;
    letGo();
    if (dragged && restFrom(offset()) == offset()) {
        startMotion(Motion::glide);
    } else if (dragged || wasMoving_) {
        comeToRest();
    }
}

void ScrollView::touchCancelled(Touch* touch) {
    if (!isTouchedBy(touch)) return;
    const bool moved = dragging_ || wasMoving_;
    letGo();
    if (moved) comeToRest();
}

void ScrollView::letGo() {
    finger_ = noFinger;
    dragging_ = false;
}

void ScrollView::setTouchEnabled(bool enabled) {
    if (!enabled) letGo();
    Layer::setTouchEnabled(enabled);
}

void ScrollView::onLeave() {
    letGo();
    Layer::onLeave();
}

void ScrollView::addChild(Node* child, int z, int tag) { container_->addChild(child, z, tag); }

void ScrollView::removeChild(Node* child, bool cleanUp) {
    if (child == container_) {
        Layer::removeChild(child, cleanUp);
    } else {
        container_->removeChild(child, cleanUp);
    }
}

void ScrollView::removeAllChildren(bool cleanUp) { container_->removeAllChildren(cleanUp); }

void ScrollView::visit(Renderer& renderer, const Affine& parent) {
    if (!visible()) return;
    if (clips_) renderer.pushClip((parent * localTransform()).apply(Rect({}, contentSize())));
    Layer::visit(renderer, parent);
    if (clips_) renderer.popClip();
}

// Starts at the parent, so the node's own clip box does not count; touchBegan() tests its own
// window separately.
bool isClippedAway(const Node* node, const Touch* touch) {
    while ((node = node->parent())) {
        const auto seen = node->clipBox();
        if (seen && !seen->contains(touch->location())) return true;
    }
    return false;
}

bool isDraggedAlong(const Node* node) {
    while ((node = node->parent())) {
        const auto* view = dynamic_cast<const ScrollView*>(node);
        if (view && view->dragging()) return true;
    }
    return false;
}

}  // namespace engine
