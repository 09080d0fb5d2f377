#pragma once
// What a finger carries over a screen: the picture of an icon, which stays faded in its place meanwhile. The
// screen hears the icons' touches and passes them on:
//   nodeTouchMoved:  carried_.follow(icon, touch);
//   nodeTouchEnded:  if (const auto drop = carried_.letGo(touch)) ...
//   nodeTouchCancel: carried_.letGo(touch);

#include <optional>

#include "Classes/UI/components/touch_icon.h"

class CarriedIcon {
  public:
    // Shorter ways of a finger are taps.
    static constexpr float dragRoom = 12;
    static bool isTap(const engine::Touch& touch) {
        return (touch.location() - touch.startLocation()).length() < dragRoom;
    }

    explicit CarriedIcon(engine::Node* screen) : screen_(screen) {}

    // Lifts the icon once the finger has moved far enough, unless another one is carried. True when that has
    // just happened.
    bool follow(TouchIcon* icon, engine::Touch* touch);
    struct Drop {
        engine::Ref<TouchIcon> icon;
        engine::Vec2 at;  // its middle, in the window
    };
    // Nothing when this finger carries nothing.
    std::optional<Drop> letGo(const engine::Touch* touch);
    void putBack();

    TouchIcon* icon() const { return icon_; }

  private:
    engine::Node* screen_;
    engine::Ref<TouchIcon> icon_;
    engine::Ref<engine::Touch> finger_;  // others do not move what it holds
    engine::Sprite* picture_ = nullptr;
};
