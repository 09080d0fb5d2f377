#pragma once
// The soft keyboard: on the desktop an invisible one, which covers nothing unless a test gives it a place.
// Screens that make room for it observe its notices; each carries a KeyboardNotice.

#include <string_view>

#include "engine/base/geometry.h"

namespace engine {

inline constexpr std::string_view keyboardWillShow = "keyboard will show",
                                  keyboardDidShow = "keyboard did show",
                                  keyboardWillHide = "keyboard will hide",
                                  keyboardDidHide = "keyboard did hide";

struct KeyboardNotice {
    Rect end;            // when the movement is over, in design points
    float duration = 0;  // seconds
};

class Keyboard {
  public:
    // Where it comes up from the next time on.
    void setArea(const Rect& area) { area_ = area; }
    const Rect& area() const { return area_; }
    bool isUp() const { return up_; }
    void show();
    void hide();

  private:
    Rect area_;
    bool up_ = false;
};

Keyboard& keyboard();

}  // namespace engine
