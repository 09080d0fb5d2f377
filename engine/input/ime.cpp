/*
 * Passes SDL's text, composing and key events, and the same input from scripts, to the one
 * attached receiver. Attaching asks both sides first, then starts SDL's text input and shows the
 * keyboard; dropping undoes this without asking. Callbacks may close the field or release the
 * receiver, so it is held during calls and receiver_ is compared again before more text goes to
 * it. Touches are watched separately, to report a tap beside the field.
 */
#include "engine/input/ime.h"

#include <SDL.h>

#include "engine/app/director.h"
#include "engine/base/notices.h"
#include "engine/input/keyboard.h"

namespace engine {

namespace {

// A receiver may remove itself from the scene in its own callback.
Ref<Object> hold(TextReceiver* receiver) { return dynamic_cast<Object*>(receiver); }

// Where the system shows its list of characters.
void placeCandidates(const Rect& area) {
    // The area is in design points, while SDL wants the upper left corner and the size in pixels.
    const View& view = director().view();
    const Vec2 corner = view.toPixel({area.left(), area.top()});
    const SDL_Rect rect{static_cast<int>(corner.x), static_cast<int>(corner.y),
                        static_cast<int>(area.size.width * view.scale()),
                        static_cast<int>(area.size.height * view.scale())};
    SDL_SetTextInputRect(&rect);
}

bool takenByControl(const Touch* touch) {
    // A touch counts as taken only by a handler that swallows; one that merely listens along does
    // not matter.
    for (const Ref<TouchHandler>& handler : touches().targeted()) {
        if (handler->swallow && handler->owns(touch)) return true;
    }
    return false;
}

// Whoever scrolls goes on typing afterwards.
bool isTap(const Touch* touch) {
    // Measured from start to end, not along the way: a move by (12, 16) is exactly 20 long and
    // still a tap.
    constexpr float reach = 20;
    return (touch->location() - touch->startLocation()).length() <= reach;
}

std::string clipboard() {
    // SDL hands over memory that the caller must give back with SDL_free, hence the copy.
    char* const text = SDL_GetClipboardText();
    std::string copy = text ? text : "";
    SDL_free(text);
    return copy;
}

}  // namespace

TextReceiver::~TextReceiver() { inputMethod().drop(this); }

bool InputMethod::attach(TextReceiver* receiver) {
    if (receiver == receiver_) return true;
    const Ref<Object> held = hold(receiver);
    // The new receiver is asked before the old one is closed, so its refusal leaves the open field
    // as it was. When the old one refuses, nothing changes either. A successful switch hides the
    // keyboard and shows it again, with the notices of both.
    if (!receiver->mayAttach()) return false;
    if (receiver_ && !detach(receiver_)) return false;
    receiver_ = receiver;
    // Without SDL's video part only the calls to SDL are left out; attachment and keyboard notices
    // work all the same.
    if (SDL_WasInit(SDL_INIT_VIDEO)) {
        placeCandidates(receiver->inputArea());
        SDL_StartTextInput();
    }
    keyboard().show();
    return true;
}

bool InputMethod::detach(TextReceiver* receiver) {
    if (!receiver || receiver != receiver_) return true;
    const Ref<Object> held = hold(receiver);
    if (!receiver->mayDetach()) return false;
    // Ends unfinished letters while the receiver is still attached, because compose() speaks to
    // receiver_, which drop() clears.
    compose("");
    drop(receiver);
    return true;
}

void InputMethod::drop(const TextReceiver* receiver) {
    if (!receiver || receiver != receiver_) return;
    // This also runs from the receiver's destructor, when its derived part is gone, so none of its
    // methods may be called here. The state is cleared before hide(), so observers of the notices
    // find no open field.
    receiver_ = nullptr;
    composing_ = false;
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_StopTextInput();
    keyboard().hide();
}

bool InputMethod::handle(const SDL_Event& event) {
    if (!receiver_) return false;
    switch (event.type) {
        case SDL_TEXTINPUT:
            // The finished text replaces the letters being composed, so those are cleared first.
            // That callback may close the field; type() checks for it.
            compose("");
            return type(event.text.text);
        case SDL_TEXTEDITING:
            compose(event.edit.text);
            return true;
        case SDL_KEYDOWN:
            // While a character is put together, the keys belong to the input method.
            return composing_ || pressKey(event.key.keysym.sym, event.key.keysym.mod & KMOD_CTRL);
        default:
            return false;
    }
}

bool InputMethod::pressKey(int key, bool withControl) {
    switch (key) {
        case SDLK_RETURN:
        case SDLK_KP_ENTER:
            return pressReturn();
        case SDLK_BACKSPACE:
            return pressBackspace();
        case SDLK_v:
            // Without control the key is not handled here; its letter arrives as a text event.
            return withControl && type(clipboard());
        default:
            return false;
    }
}

void InputMethod::compose(const std::string& letters) {
    // Spares the receiver an empty call before each plain text event. Past this line receiver_
    // must be set: the callers check it, and drop() resets composing_ along with it.
    if (letters.empty() && !composing_) return;
    composing_ = !letters.empty();
    const Ref<Object> held = hold(receiver_);
    receiver_->compose(letters);
}

bool InputMethod::type(const std::string& text) {
    if (!receiver_) return false;
    TextReceiver* const receiver = receiver_;
    const Ref<Object> held = hold(receiver);
    // Stops when a callback, such as one for the return key, closes or changes the field; the rest
    // of the text is dropped.
    for (size_t at = 0; at < text.size() && receiver == receiver_;) {
        const size_t newline = std::min(text.find('\n', at), text.size());
        // At least one character, so a newline goes alone: "ab\ncd" arrives as "ab", "\n", "cd".
        const size_t end = std::max(newline, at + 1);
        receiver->insertText(text.substr(at, end - at));
        at = end;
    }
    return true;
}

bool InputMethod::pressBackspace() {
    if (!receiver_) return false;
    const Ref<Object> held = hold(receiver_);
    receiver_->deleteBackward();
    return true;
}

void InputMethod::touched(TouchPhase phase, const Touch* touch) {
    if (phase == TouchPhase::began) {
        // Decided when the touch begins, since its handlers no longer own it once its end has been
        // dispatched.
        touchBeside_ =
            receiver_ && !receiver_->inputArea().contains(touch->location()) && !takenByControl(touch);
    } else if (phase == TouchPhase::ended && std::exchange(touchBeside_, false) && isTap(touch)) {
        notices().post(touchBesideKeyboard);
    }
}

InputMethod& inputMethod() {
    // Never destroyed: fields that end after main() still ask it.
    static InputMethod& shared = *new InputMethod;
    return shared;
}

}  // namespace engine
