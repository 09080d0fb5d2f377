#pragma once
// What is on every day: the day's missions, the raid on the world boss with its time, and what comes later.

#include "Classes/UI/components/qx_block_touch_layer.h"
#include "Classes/model/boss_raid.h"

class ListView;

namespace engine {
class Label;
}

class QXDailyActivityLayer : public QXBlockTouchLayer {
  public:
    static QXDailyActivityLayer* create() { return engine::make<QXDailyActivityLayer>(); }
    bool init() override;
    void onEnter() override;

  private:
    void addRow(engine::Node* row, size_t index);
    void follow(size_t index);
    void secondUpdate();

    BossRaid raid_;
    engine::Label* time_ = nullptr;
    engine::Node* fight_ = nullptr;  // shown while the raid is on
};
