#pragma once
// Which features are open to the player.

class LimitModelMgr {
  public:
    void reset() {}
};
