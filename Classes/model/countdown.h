#pragma once
// Time that runs out by the servers' clock, from the moment on which they told how much is left.

#include <cstdint>

class Countdown {
  public:
    Countdown() = default;                // has run out long ago
    explicit Countdown(int64_t seconds);  // 0: has run out, too

    // Seconds; below 0 since it ran out.
    int left() const;
    // Also in its last second, which shows as 0.
    bool runs() const { return left() >= 0; }

  private:
    int64_t endsAt_ = 0;
};
