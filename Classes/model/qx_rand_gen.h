#pragma once
// The game's own dice: the same seed gives the same rolls on every device, so that a fight can be replayed.

#include <cstdint>

class QXRandGen {
  public:
    explicit QXRandGen(uint32_t seed) : state_(seed) {}
    void srand(uint32_t seed) { state_ = seed; }
    // 0 to 32767.
    int rand() {
        state_ = state_ * 22695477u + 1;
        return static_cast<int>(state_ >> 16 & 0x7fff);
    }

  private:
    uint32_t state_;
};
