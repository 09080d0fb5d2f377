/*
 * Widens the range in which a scroll container may rest and passes touches and scroll events on to
 * a delegate. Touches go through the base class first and then to the delegate; scroll events come
 * back from the base, which has this object as its own delegate.
 */
#include "Classes/UI/components/qx_scroll_view.h"

#include "Classes/UI/components/qx_block_touch_layer.h"

namespace {

constexpr float roomBelow = 0.45f;

}  // namespace

QXScrollView* QXScrollView::create(engine::Size window, engine::Node* container) {
    return engine::make<QXScrollView>(window, container);
}

bool QXScrollView::init(engine::Size window, engine::Node* container) {
    ScrollView::setDelegate(this);
    return ScrollView::init(window, container);
}

void QXScrollView::setContainerSize(engine::Size size) {
    // Overwrites a limit given through setMaxContainerOffset, so a limit of one's own has to be
    // set after the size.
    maxOffset_ = {size.width, size.height};
    ScrollView::setContainerSize(size);
}

engine::Vec2 QXScrollView::minOffset() const {
    // A container 300 wide in a window 200 wide may go to x = -100; a window 400 high allows y
    // down to -180.
    return {contentSize().width - containerSize().width, -contentSize().height * roomBelow};
}

bool QXScrollView::touchBegan(engine::Touch* touch) {
    if (!ScrollView::touchBegan(touch)) return false;
    const auto delegate = delegate_.hold();
    if (!delegate || delegate->scrollViewccTouchBegin(touch)) return true;
    touchCancelled(touch);
    return false;
}

void QXScrollView::touchMoved(engine::Touch* touch) {
    ScrollView::touchMoved(touch);
    if (auto delegate = delegate_.hold()) delegate->scrollViewccTouchMove(touch);
}

void QXScrollView::touchEnded(engine::Touch* touch) {
    // What runs below may drop the last reference to this view, which is still used afterwards.
    const engine::Ref<QXScrollView> self(this);
    ScrollView::touchEnded(touch);
    if (touched()) return;  // another finger is still down
    if (auto delegate = delegate_.hold()) delegate->scrollViewccTouchEnd(touch);
}

void QXScrollView::scrolled(engine::ScrollView*) {
    if (auto delegate = delegate_.hold()) delegate->scrollViewDidScroll(this);
}

void QXScrollView::scrollStopped(engine::ScrollView*) {
    if (auto delegate = delegate_.hold()) delegate->stopdeaccelerateScrolling(this);
}

void QXScrollView::onEnter() {
    setTouchPriority(priorityWithin(this, touchPriority()), swallowsTouches());
    ScrollView::onEnter();
}
