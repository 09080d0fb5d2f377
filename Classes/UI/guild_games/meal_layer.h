#pragma once
// Twenty seconds at the table, in which every tap is a bite. Tells "_GAMEOVER" with the share that the player
// has won, and leaves.

#include "Classes/UI/components/qx_block_touch_layer.h"
#include "Classes/UI/guild_games/banquet.h"

class BanquetTable;
class UINumber;
namespace engine {
class Label;
class ProgressBar;
}  // namespace engine

class ChiBaoCiLayer : public QXBlockTouchLayer {
  public:
    // At the table of the screen below.
    static ChiBaoCiLayer* create(BanquetTable& table, int eatenPercent) {
        return engine::make<ChiBaoCiLayer>(table, eatenPercent);
    }
    using QXBlockTouchLayer::init;
    bool init(BanquetTable& table, int eatenPercent);

    const Meal& meal() const { return meal_; }

    void touchEnded(engine::Touch* touch) override;
    void update(float seconds) override;

  private:
    void flash(engine::Vec2 at);
    void showCourse();
    void eatOver();

    BanquetTable* table_ = nullptr;
    Meal meal_{0};
    UINumber* seconds_ = nullptr;
    engine::Label* course_ = nullptr;
    engine::ProgressBar* bar_ = nullptr;
};
