#pragma once
// The poster of the season: who leads it, and the ways to its rewards and rankings.

#include "Classes/UI/components/qx_block_touch_layer.h"

class GetRankRes;
class SelfPVPInfo;

class QXArenaPointsPopImgLayer : public QXBlockTouchLayer {
  public:
    static QXArenaPointsPopImgLayer* create() { return engine::make<QXArenaPointsPopImgLayer>(); }
    bool init() override;
    void onEnter() override;

  private:
    void ranksArrived(const GetRankRes& page);
    void standingArrived(const SelfPVPInfo& standing);

    int myRank_ = 0;
    engine::Node *window_ = nullptr, *ranks_ = nullptr;
};
