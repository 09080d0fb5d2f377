#pragma once
// Stands in for the main loop in tests that wait for other threads.

#include <chrono>
#include <thread>

#include "engine/base/scheduler.h"

// False when the condition does not come true within some seconds.
template <class Condition>
bool stepUntil(Condition condition) {
    const auto deadline = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    while (!condition()) {
        if (std::chrono::steady_clock::now() > deadline) return false;
        engine::scheduler().runPosted();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return true;
}
