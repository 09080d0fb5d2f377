#pragma once
// Brings typed text to the one field that is open: from the system's input method, or from a script.

#include <string>
#include <string_view>

#include "engine/base/object.h"
#include "engine/input/touch.h"

union SDL_Event;

namespace engine {

// Receives text while attached. Ends its attachment by itself.
class TextReceiver {
  public:
    virtual ~TextReceiver();

    // False refuses.
    virtual bool mayAttach() { return true; }
    virtual bool mayDetach() { return true; }
    // Whole input-method commits; the return key, and every newline of a pasted text, comes alone as "\n".
    virtual void insertText(const std::string& text) = 0;
    virtual void deleteBackward() = 0;
    // Letters that are still being put together into a character; empty when that is over.
    virtual void compose(const std::string& /*letters*/) {}
    // Its place on the screen in design points.
    virtual Rect inputArea() const { return {}; }
};

// Posted after a tap that neither the open field nor a control took.
inline constexpr std::string_view touchBesideKeyboard = "handleTouchesAfterKeyboardShow";

class InputMethod {
  public:
    // Opens the keyboard. False when the receiver, or the one attached before, refuses.
    bool attach(TextReceiver* receiver);
    // Closes the keyboard if it is open for this receiver. False when the receiver refuses.
    bool detach(TextReceiver* receiver);
    // The same without asking.
    void drop(const TextReceiver* receiver);
    TextReceiver* receiver() const { return receiver_; }

    // True when the event was meant for the open field.
    bool handle(const SDL_Event& event);
    // To be told of every touch after it was dispatched.
    void touched(TouchPhase phase, const Touch* touch);

    // What a player does, for scripts. False without an open field.
    bool type(const std::string& text);
    bool pressReturn() { return type("\n"); }
    bool pressBackspace();

  private:
    bool pressKey(int key, bool withControl);
    void compose(const std::string& letters);

    TextReceiver* receiver_ = nullptr;
    bool composing_ = false;
    bool touchBeside_ = false;
};

InputMethod& inputMethod();

}  // namespace engine
