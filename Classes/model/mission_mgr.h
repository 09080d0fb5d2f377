#pragma once
// Missions and daily bonuses.

namespace Json {
class Value;
}

class MissionMgr {
  public:
    bool isInit() const { return init_; }
    void init(const Json::Value& /*missions*/) { init_ = true; }
    void clean() {}

  private:
    bool init_ = false;
};
