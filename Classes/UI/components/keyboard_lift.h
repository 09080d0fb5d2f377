#pragma once
// Moves nodes up while the keyboard would cover a field, and back when it hides.

#include <vector>

#include "engine/base/notices.h"
#include "engine/input/keyboard.h"
#include "engine/scene/node.h"

class KeyboardLift {
  public:
    // The keyboard may come again, higher, before it hides: the lifts add up.
    void above(const engine::Rect& keyboard, const engine::Rect& field,
               const std::vector<engine::Ref<engine::Node>>& nodes) {
        if (keyboard.intersects(field)) move(keyboard.top() - field.bottom(), nodes);
    }
    void back(const std::vector<engine::Ref<engine::Node>>& nodes) { move(-lift_, nodes); }

  private:
    void move(float up, const std::vector<engine::Ref<engine::Node>>& nodes) {
        lift_ += up;
        for (const auto& node : nodes) node->setPosition(node->position() + engine::Vec2{0, up});
    }
    float lift_ = 0;
};

// Tells the owner of the keyboard from now on: up with its place, then that it goes.
template <class Owner>
void followKeyboard(Owner* owner, void (Owner::*shows)(const engine::Rect&), void (Owner::*hides)()) {
    engine::notices().observe<engine::KeyboardNotice>(
        owner, engine::keyboardWillShow,
        [=](const engine::KeyboardNotice& notice) { (owner->*shows)(notice.end); });
    engine::notices().observe(owner, engine::keyboardWillHide,
                              [=](const engine::Payload&) { (owner->*hides)(); });
}
inline void leaveKeyboard(const engine::Object* owner) {
    engine::notices().ignore(owner, engine::keyboardWillShow);
    engine::notices().ignore(owner, engine::keyboardWillHide);
}
