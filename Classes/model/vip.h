#pragma once
// What the player's VIP level allows.

class VIP {
  public:
    void clear() {}
};
