#pragma once
// How long the game thread works for a frame, drawing included. Without the threads that draw in place of a
// graphics card, and without the turns of other programs.

#include <algorithm>
#include <ctime>

#include "engine/app/director.h"

inline double gameThreadSeconds() {
    timespec used{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &used);
    return double(used.tv_sec) + double(used.tv_nsec) / 1e9;
}

// Of the next frames, the one in the middle.
inline double usualFrameSeconds() {
    double taken[31];
    for (double& frame : taken) {
        const double before = gameThreadSeconds();
        engine::director().mainLoop(1.0f / 30);
        frame = gameThreadSeconds() - before;
    }
    std::sort(std::begin(taken), std::end(taken));
    return taken[15];
}
