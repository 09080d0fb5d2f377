/*
 * Sorts fingers between the step on show and the game. The step decides when a finger goes down;
 * one that it follows is remembered by id, so that its later events can go on to the game until it
 * is lifted or cancelled.
 */
#include "Classes/guide/guide_overlay.h"

#include <algorithm>

#include "Classes/guide/guide_nodes.h"

GuideOverlay::GuideOverlay() { setTouchPriority(guidePriority); }
GuideOverlay::~GuideOverlay() = default;

std::string GuideOverlay::getCurTriggerName() const { return node_ ? node_->step().trigger : std::string(); }

void GuideOverlay::setSwallow(const engine::Touch* touch) const {
    const bool followed = std::count(followed_.begin(), followed_.end(), touch->id()) > 0;
    if (engine::TouchHandler* handler = engine::touches().find(this)) handler->swallow = !followed;
}

void GuideOverlay::letGo(const engine::Touch* touch) {
    // The flag comes before the erasing: were the id gone first, a followed finger's lifting would
    // be swallowed and the game would still think it down.
    setSwallow(touch);
    followed_.erase(std::remove(followed_.begin(), followed_.end(), touch->id()), followed_.end());
}

bool GuideOverlay::touchBegan(engine::Touch* touch) {
    const engine::Ref<QX2GuideNode> node = node_;
    if (!node) return false;
    const FingerUse use = node->fingerDown(touch);
    if (use == FingerUse::free) return false;
    if (use == FingerUse::followed) followed_.push_back(touch->id());
    setSwallow(touch);
    return true;
}

void GuideOverlay::touchMoved(engine::Touch* touch) {
    setSwallow(touch);
    if (node_) node_->fingerMoved(touch);
}

void GuideOverlay::touchEnded(engine::Touch* touch) {
    // Called for its effect, not its answer: the step may move the touch to its aim here.
    takesTap(touch);
    letGo(touch);
}

bool GuideOverlay::takesTap(engine::Touch* touch) const {
    const engine::Ref<QX2GuideNode> node = node_;
    return node && node->takesFingerUp(touch);
}
