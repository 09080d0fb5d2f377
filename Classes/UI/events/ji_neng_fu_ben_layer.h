#pragma once
// The school's five dungeons side by side, today's first. Each opens on its days.

#include <array>

#include "Classes/UI/components/qx_block_touch_layer.h"
#include "engine/ui/scroll_view.h"

class SkillInstanceResetQueryAck;
struct PointModel;

class JiNengFuBenLayer : public QXBlockTouchLayer, private engine::ScrollDelegate {
  public:
    static constexpr int dungeons = 5;

    static JiNengFuBenLayer* create() { return engine::make<JiNengFuBenLayer>(); }
    bool init() override;

    // From 0 to 4, from left to right. The weekday counts from Sunday, 0.
    static std::array<int, dungeons> orderOn(int weekday);

  private:
    void addDungeon(engine::Node* strip, int dungeon, engine::Vec2 at);
    void choose(int dungeon);
    void resetsTold(const SkillInstanceResetQueryAck& answer);
    void scrolled(engine::ScrollView*) override;

    int64_t movedAt_ = 0;
    void forgetChoice() { asked_ = 0; }

    int asked_ = 0;  // the chapter that the player waits for; 0: none
};
