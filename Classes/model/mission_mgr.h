#pragma once
// Missions and daily bonuses.

class MissionMgr {
  public:
    void clean() {}
};
