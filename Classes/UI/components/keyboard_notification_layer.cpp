/*
 * Passes taps and keyboard notices on to one tracked node. The notices are observed between
 * onEnter and onLeave, and a rising keyboard lifts the layer's children, the field among them if
 * it lies on the layer.
 */
#include "Classes/UI/components/keyboard_notification_layer.h"

#include "engine/text/text_field.h"

namespace {

// A finger that moves further is no tap.
constexpr float tapReach = 5;

}  // namespace

KeyboardNotificationLayer::KeyboardNotificationLayer() {
    setTouchPriority(0, false);
    setTouchEnabled(true);
}

void KeyboardNotificationLayer::onEnter() {
    Layer::onEnter();
    followKeyboard(this, &KeyboardNotificationLayer::keyboardWillShow,
                   &KeyboardNotificationLayer::keyboardWillHide);
}

void KeyboardNotificationLayer::onLeave() {
    Layer::onLeave();  // a field that closes its keyboard then still moves everything back
    leaveKeyboard(this);
}

void KeyboardNotificationLayer::touchEnded(engine::Touch* touch) {
    const engine::Vec2 move = touch->location() - touch->startLocation();
    if (!trackNode_ || std::abs(move.x) > tapReach || std::abs(move.y) > tapReach) return;
    onClickTrackNode(trackNode_->worldBox().contains(touch->location()));
}

void KeyboardNotificationLayer::keyboardWillShow(const engine::Rect& keyboard) {
    // The box is measured anew, earlier lifts included. A field at 100 under a keyboard of 300
    // rises by 200; if the keyboard then grows to 350, by 50 more.
    if (trackNode_) lift_.above(keyboard, trackNode_->worldBox(), children());
}

void QXNotifyLayer::onClickTrackNode(bool hit) {
    auto* field = dynamic_cast<engine::TextField*>(trackNode());
    // A tracked node that is no text field gives null here, and the tap does nothing.
    if (field) hit ? field->openKeyboard() : field->closeKeyboard();
}
