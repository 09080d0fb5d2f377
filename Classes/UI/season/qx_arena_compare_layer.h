#pragma once
// Two line-ups side by side: who leads them, what makes them strong, and every general.

#include "Classes/UI/components/qx_block_touch_layer.h"

class CombatStatistics;

class QXArenaCompareLayer : public QXBlockTouchLayer {
  public:
    static QXArenaCompareLayer* create(const CombatStatistics& attacker, const CombatStatistics& defender) {
        return engine::make<QXArenaCompareLayer>(attacker, defender);
    }
    using QXBlockTouchLayer::init;
    bool init(const CombatStatistics& attacker, const CombatStatistics& defender);

  private:
    void addSide(const CombatStatistics& side, float x);
};
