#pragma once
// Brings fingers and events to the game: from the window's mouse, screen and keyboard, or from a script.

#include <vector>

#include "engine/base/geometry.h"
#include "engine/input/touch.h"

union SDL_Event;

namespace engine {

struct Finger {
    int id;
    Vec2 pixel;  // of the frame, from the top left
};

// All fingers that changed together. Panels of the system are asked before the game.
void moveFingers(TouchPhase phase, const std::vector<Finger>& fingers);
// The game goes away with fingers down.
void cancelFingers();

// The left mouse button is one finger. The right one is two that move side by side, or, with Ctrl held,
// two that move apart and together.
void handleEvent(const SDL_Event& event);

}  // namespace engine
