#pragma once
// Messages from the servers to everyone.

class BroadcastMgr {
  public:
    void clear() {}
};
