#pragma once
// The desktop around the game: opens the window or plays a script, hands over events, and shows frames.

#include <functional>

#include "host/options.h"

// How the shell reaches the game: as the device does, through its own entries.
struct GameEntries {
    std::function<void(int width, int height)> start;
    std::function<void()> frame;
};

// Plays to the end and gives the exit status.
int runDesktop(const Options& options, const GameEntries& game);
