#pragma once
// Where the player chooses between the contests with other players: the season for points, and the ladder.

#include "engine/scene/layer.h"

class PointPVPStartTime;

class QXArenaLayer : public engine::Layer {
  public:
    static QXArenaLayer* create() { return engine::make<QXArenaLayer>(); }
    bool init() override;
    void onEnter() override;

    // Until a closed season opens: half an hour after its start, and again after its last day. At least one,
    // and never a whole hour.
    static int minutesToWait(int start, int now);

  private:
    void openSeason();
    void secondUpdate();
    void timeArrived(const PointPVPStartTime& time);

    bool open_ = false;
    int start_ = 0, now_ = 0;  // seconds; 0 before the servers have told
};
