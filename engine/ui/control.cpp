/*
 * Follows one finger from touchBegan() to touchEnded() or touchCancelled() and reports what it
 * does through send(). finger_ says whose touch counts; moves and ends of other fingers are
 * dropped. The flags for enabled, selected and highlighted are kept here, and their setters call
 * refresh(), which a subclass overrides to show the result of state().
 */
#include "engine/ui/control.h"

#include "engine/ui/listener.h"
#include "engine/ui/scroll_view.h"

namespace engine {

Control* Control::create() { return make<Control>(); }

Control::Control() {
    setIgnoresAnchor(false);
    setAnchor({0.5f, 0.5f});
    setTouchPriority(defaultPriority);
    setTouchEnabled(true);
}

void Control::on(ControlEvent events, Handler handler) {
    targets_.push_back(std::make_shared<Target>(Target{events, false, {}, std::move(handler)}));
}

void Control::on(ControlEvent events, Object* owner, Handler handler) {
    targets_.push_back(std::make_shared<Target>(Target{events, true, owner, std::move(handler)}));
}

// Clears the bits in the shared Target, so a send() under way with its own copy of the list sees
// the change too. Of touchDown and upInside, 33, taking off upInside leaves 1 and the target
// stays; at 0 it is erased. Handlers without an owner stay.
void Control::off(const Object* owner, ControlEvent events) {
    for (auto it = targets_.begin(); it != targets_.end();) {
        Target& target = **it;
        if (target.owned && target.owner.get() == owner) {
            target.events = ControlEvent(unsigned(target.events) & ~unsigned(events));
        }
        it = target.events == ControlEvent::none ? targets_.erase(it) : it + 1;
    }
}

void Control::send(ControlEvent event) {
    const auto held = holdWithAncestors(this);
    // A copy, since handlers may call on() or off(); one added meanwhile waits for the next event.
    const auto targets = targets_;
    for (const auto& target : targets) {
        // Read at its turn: an earlier handler may have taken it off.
        if ((target->events & event) == ControlEvent::none) continue;
        const Ref<Object> owner = target->owner.get();
        // An ended owner and no owner both give null here; the owned flag tells them apart.
        if (target->owned && !owner) continue;
        target->handler(this, event);
    }
}

void Control::setEnabled(bool enabled) {
    enabled_ = enabled;
    refresh();
}

void Control::setSelected(bool selected) {
    selected_ = selected;
    refresh();
}

void Control::setHighlighted(bool highlighted) {
    highlighted_ = highlighted;
    refresh();
}

ControlState Control::state() const {
    if (!enabled_) return ControlState::disabled;
    if (selected_) return ControlState::selected;
    return highlighted_ ? ControlState::highlighted : ControlState::normal;
}

bool Control::isInside(const Touch* touch) const { return Rect({}, contentSize()).contains(toNode(touch)); }

bool Control::canBePressed() const { return enabled_ && parent() && visibleInTree(); }

bool Control::touchBegan(Touch* touch) {
    if (!canBePressed() || !isInside(touch) || isClippedAway(this, touch)) return false;
    // A second finger is kept from what lies behind, but presses nothing.
    if (pressed() && !isPressedBy(touch)) return true;
    finger_ = touch->id();
    setHighlighted(true);
    send(ControlEvent::touchDown);
    return true;
}

void Control::touchMoved(Touch* touch) {
    if (!isPressedBy(touch)) return;
    if (!canBePressed() || isDraggedAlong(this)) return touchCancelled(touch);
    // highlighted_ doubles as the memory of the last move, so it is read before it changes.
    // Sliding out gives dragExit once, then dragOutside; coming back gives dragEnter, then
    // dragInside.
    const bool was = highlighted_, is = isInside(touch);
    if (is != was) setHighlighted(is);
    if (is) {
        send(was ? ControlEvent::dragInside : ControlEvent::dragEnter);
    } else {
        send(was ? ControlEvent::dragExit : ControlEvent::dragOutside);
    }
}

void Control::touchEnded(Touch* touch) {
    if (!isPressedBy(touch)) return;
    if (!canBePressed() || isDraggedAlong(this)) return touchCancelled(touch);
    const bool inside = isInside(touch);
    // Let go before the event, so that a handler finds the control released.
    letGo();
    send(inside ? ControlEvent::upInside : ControlEvent::upOutside);
}

void Control::touchCancelled(Touch* touch) {
    if (!isPressedBy(touch)) return;
    letGo();
    send(ControlEvent::cancel);
}

// Sends nothing: a press that ends through setTouchEnabled(false) or onLeave() goes unreported.
void Control::letGo() {
    finger_ = noFinger;
    if (highlighted_) setHighlighted(false);
}

void Control::setTouchEnabled(bool enabled) {
    if (!enabled) letGo();
    Layer::setTouchEnabled(enabled);
}

void Control::onLeave() {
    letGo();
    Layer::onLeave();
}

}  // namespace engine
