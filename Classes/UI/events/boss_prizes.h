#pragma once
// What fighting the world boss brings: the player's own prizes, and those that wait for each rank.

#include "Classes/UI/components/qx_block_touch_layer.h"

class WorldBossPrizeResultAck;

// Goes with the next touch.
class QXWBMyBonusLayer : public QXBlockTouchLayer {
  public:
    static QXWBMyBonusLayer* create(const WorldBossPrizeResultAck& prizes) {
        return engine::make<QXWBMyBonusLayer>(prizes);
    }
    using QXBlockTouchLayer::init;
    bool init(const WorldBossPrizeResultAck& prizes);
};

class QXWBBonusLayer : public QXBlockTouchLayer {
  public:
    static QXWBBonusLayer* create() { return engine::make<QXWBBonusLayer>(); }
    bool init() override;
};
