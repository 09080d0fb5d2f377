/*
 * Turns SDL events into touches and keys for the game. Mouse buttons become one or two made-up
 * fingers and real fingers get small numbers; both then go through moveFingers(). There the panels
 * are asked first, and what they leave is kept as a Touch in the map of fingers that are down,
 * sent to the touch handlers and then shown to the input method. A finger stays in that map until
 * it is lifted, cancelled or pressed anew.
 */
#include "engine/app/input.h"

#include <SDL.h>

#include <algorithm>
#include <map>

#include "engine/app/application.h"
#include "engine/app/director.h"
#include "engine/app/panels.h"
#include "engine/input/ime.h"
#include "engine/input/keys.h"

namespace engine {
namespace {

// By finger number. Fingers that a panel took at their start are not in it, so follow() ignores
// their later moves.
std::map<int, Ref<Touch>> down;

// The touch that a finger stands for, in its new place; null when the game does not know the finger.
Ref<Touch> follow(TouchPhase phase, const Finger& finger) {
    const Vec2 raw = director().view().toRawDesign(finger.pixel);
    if (phase == TouchPhase::began) return down[finger.id] = Touch::create(finger.id, raw);
    const auto found = down.find(finger.id);
    if (found == down.end()) return {};
    const Ref<Touch> touch = found->second;
    touch->moveTo(raw);
    // Ended and cancelled both finish the finger; the held Ref still carries the touch to its
    // handlers.
    if (phase != TouchPhase::moved) down.erase(found);
    return touch;
}

// The system may never tell that a finger was lifted, and the mouse shares its number with the first one.
// Whoever held the earlier touch would wait for its end for ever.
void endForgotten(const Finger& finger) {
    const auto found = down.find(finger.id);
    if (found == down.end()) return;
    const Ref<Touch> forgotten = found->second;
    // Out of the map before the handlers run, so that a cancelFingers() from one of them does not
    // end it twice.
    down.erase(found);
    touches().dispatch(TouchPhase::cancelled, {forgotten});
}

// The two fingers of the right mouse button.
constexpr float fingerGap = 100;
enum class Hand { none, one, sideBySide, pinching };
Hand hand = Hand::none;

std::vector<Finger> fingersAt(Vec2 pixel) {
    switch (hand) {
        case Hand::none:
            return {};
        case Hand::one:
            return {{0, pixel}};
        case Hand::sideBySide:
            return {{0, pixel}, {1, pixel + Vec2{fingerGap, 0}}};
        case Hand::pinching: {
            const Size frame = director().view().frameSize();
            // The second finger mirrors the first through the centre: in a frame of 800 by 600,
            // (300, 200) puts it at (500, 400). Moving towards the centre pinches, away from it
            // spreads.
            return {{0, pixel}, {1, Vec2{frame.width, frame.height} - pixel}};
        }
    }
    return {};
}

void pressMouse(const SDL_MouseButtonEvent& event) {
    // A second button is ignored while one is held. Mouse events that SDL makes out of touches are
    // skipped, as the finger events arrive too.
    if (hand != Hand::none || event.which == SDL_TOUCH_MOUSEID) return;
    if (event.button == SDL_BUTTON_LEFT) hand = Hand::one;
    if (event.button == SDL_BUTTON_RIGHT)
        hand = SDL_GetModState() & KMOD_CTRL ? Hand::pinching : Hand::sideBySide;
    moveFingers(TouchPhase::began, fingersAt({float(event.x), float(event.y)}));
}

void releaseMouse(const SDL_MouseButtonEvent& event) {
    const bool held = hand == Hand::one ? event.button == SDL_BUTTON_LEFT : event.button == SDL_BUTTON_RIGHT;
    if (!held || event.which == SDL_TOUCH_MOUSEID) return;
    // Before the hand is reset, since fingersAt() needs it to tell which fingers are lifted.
    moveFingers(TouchPhase::ended, fingersAt({float(event.x), float(event.y)}));
    hand = Hand::none;
}

// The system numbers fingers as it likes; the game tells the first ones apart by 0, 1, 2 ...
int fingerNumber(SDL_FingerID finger, bool lifted) {
    // The position in this list is the number. Fingers 70 and 71 become 0 and 1; once 70 is lifted
    // its place is free, and the next new finger becomes 0.
    static std::vector<SDL_FingerID> known;
    constexpr SDL_FingerID free = -1;
    auto place = std::find(known.begin(), known.end(), finger);
    if (place == known.end()) place = std::find(known.begin(), known.end(), free);
    if (place == known.end()) place = known.insert(known.end(), free);
    *place = lifted ? free : finger;
    return static_cast<int>(place - known.begin());
}

void handleFinger(TouchPhase phase, const SDL_TouchFingerEvent& event) {
    // SDL gives finger positions as fractions of the window: 0.5 in a width of 800 is pixel 400.
    const Size frame = director().view().frameSize();
    const int number = fingerNumber(event.fingerId, phase == TouchPhase::ended);
    moveFingers(phase, {{number, {event.x * frame.width, event.y * frame.height}}});
}

void handleKey(SDL_Keycode key) {
    switch (key) {
        case SDLK_ESCAPE:
        case SDLK_AC_BACK:
            return keys().press(DeviceKey::back);
        case SDLK_MENU:
        case SDLK_F1:
            return keys().press(DeviceKey::menu);
        default:
            return;
    }
}

void handleWindow(const SDL_WindowEvent& event) {
    if (event.event == SDL_WINDOWEVENT_MINIMIZED) sendToBackground();
    if (event.event == SDL_WINDOWEVENT_RESTORED) bringToForeground();
}

}  // namespace

void moveFingers(TouchPhase phase, const std::vector<Finger>& fingers) {
    std::vector<Ref<Touch>> changed;
    for (const Finger& finger : fingers) {
        if (phase == TouchPhase::began) endForgotten(finger);
        if (panels().touch(phase, finger.id, finger.pixel)) continue;
        if (const Ref<Touch> touch = follow(phase, finger)) changed.push_back(touch);
    }
    if (changed.empty()) return;
    // All fingers of one event go out together, so a handler sees both of a pinch at once.
    touches().dispatch(phase, changed);
    for (const Ref<Touch>& touch : changed) inputMethod().touched(phase, touch);
}

void cancelFingers() {
    std::vector<Ref<Touch>> left;
    for (const auto& entry : down) left.push_back(entry.second);
    // Cleared before the dispatch, so handlers find no finger down; the list keeps the touches
    // alive. With the hand reset, a mouse button that is still held moves nothing more.
    down.clear();
    hand = Hand::none;
    if (!left.empty()) touches().dispatch(TouchPhase::cancelled, left);
}

void handleEvent(const SDL_Event& event) {
    // What the input method takes for itself, the game does not see.
    if (inputMethod().handle(event)) return;
    switch (event.type) {
        case SDL_QUIT:
            return director().end();
        case SDL_WINDOWEVENT:
            return handleWindow(event.window);
        case SDL_MOUSEBUTTONDOWN:
            return pressMouse(event.button);
        case SDL_MOUSEBUTTONUP:
            return releaseMouse(event.button);
        case SDL_MOUSEMOTION:
            if (event.motion.which == SDL_TOUCH_MOUSEID) return;
            return moveFingers(TouchPhase::moved, fingersAt({float(event.motion.x), float(event.motion.y)}));
        case SDL_FINGERDOWN:
            return handleFinger(TouchPhase::began, event.tfinger);
        case SDL_FINGERMOTION:
            return handleFinger(TouchPhase::moved, event.tfinger);
        case SDL_FINGERUP:
            return handleFinger(TouchPhase::ended, event.tfinger);
        case SDL_KEYDOWN:
            return handleKey(event.key.keysym.sym);
        default:
            return;
    }
}

}  // namespace engine
