/*
 * Keeps whether the keyboard is up and posts a pair of notices on each change, none on a repeated
 * call. The state changes first, so observers already read the new one from isUp().
 */
#include "engine/input/keyboard.h"

#include <utility>

#include "engine/base/notices.h"

namespace engine {

void Keyboard::show() {
    if (std::exchange(up_, true)) return;
    const KeyboardNotice notice{area_};
    notices().post(keyboardWillShow, notice);
    notices().post(keyboardDidShow, notice);
}

void Keyboard::hide() {
    if (!std::exchange(up_, false)) return;
    // Moved down by its own height, so it ends just below the screen: a height of 300 puts its
    // lower edge at -300.
    const KeyboardNotice notice{Rect({area_.left(), -area_.size.height}, area_.size)};
    notices().post(keyboardWillHide, notice);
    notices().post(keyboardDidHide, notice);
}

Keyboard& keyboard() {
    static Keyboard shared;
    return shared;
}

}  // namespace engine
