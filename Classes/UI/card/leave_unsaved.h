#pragma once
// For a line-up that the servers refuse, or don't hear of: nobody is to be caught on its screen.

#include <functional>

#include "engine/scene/node.h"

// Once, however many parts of it were not saved.
void askToLeaveUnsaved(engine::Node* screen, std::function<void()> leave);
