#pragma once
// For a line-up that the servers refuse, or don't hear of: nobody is to be caught on its screen.

#include <functional>

#include "engine/scene/node.h"

// With the reason, when the servers gave one.
void askToLeaveUnsaved(engine::Node* screen, std::function<void()> leave, int resultCode = 0);
