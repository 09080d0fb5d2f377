#pragma once
// What every wait for a server has: a limit, and pauses between the tries.

#include <algorithm>
#include <cstdint>
#include <utility>

// Grows with each try, so that thousands of clients don't hold down a server that is getting up. The first
// try again may follow at once.
class GrowingPause {
  public:
    // In seconds.
    float next() { return std::exchange(seconds_, std::clamp(seconds_ * 2, shortest, longest)); }
    void reset() { seconds_ = 0; }

  private:
    static constexpr float shortest = 1, longest = 10;
    float seconds_ = 0;
};

// Runs out unless the wait gets further. What an earlier try had reached as well is no progress.
class Patience {
  public:
    // Call it every frame; true when the time is over.
    bool isOver(float seconds) { return (seconds_ += seconds) >= limit; }
    void reached(uint64_t mark) {
        if (mark <= furthest_) return;
        furthest_ = mark;
        seconds_ = 0;
    }
    void reset() { *this = {}; }

  private:
    static constexpr float limit = 30;
    uint64_t furthest_ = 0;
    float seconds_ = 0;
};
