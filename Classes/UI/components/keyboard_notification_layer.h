#pragma once
// Base of screens with a text field: tells whether a tap hit the field, and lifts everything on it above the
// keyboard when that would cover the field.

#include "Classes/UI/components/keyboard_lift.h"
#include "engine/scene/layer.h"

class KeyboardNotificationLayer : public engine::Layer {
  public:
    KeyboardNotificationLayer();
    // Without one, taps and keyboard are ignored.
    void setTrackNode(engine::Node* node) { trackNode_ = node; }

    bool touchBegan(engine::Touch*) override { return true; }
    void touchEnded(engine::Touch* touch) override;
    void onEnter() override;
    void onLeave() override;

  protected:
    engine::Node* trackNode() const { return trackNode_.get(); }
    virtual void onClickTrackNode(bool hit) = 0;

  private:
    void keyboardWillShow(const engine::Rect& keyboard);
    void keyboardWillHide() { lift_.back(children()); }

    engine::Weak<engine::Node> trackNode_;
    KeyboardLift lift_;
};

// A tap on the tracked field opens the keyboard for it, one beside it closes it.
class QXNotifyLayer : public KeyboardNotificationLayer {
  protected:
    void onClickTrackNode(bool hit) override;
};
