#pragma once
// A chapter: its stages along the road, and what their stars earn. Lies over the map, which takes no touches
// meanwhile.

#include "Classes/UI/components/qx_block_touch_layer.h"

class ChapterModel;
class ChapterOffice;
struct ChapterBonus;
struct PointModel;

class ChapterView : public QXBlockTouchLayer {
  public:
    static ChapterView* create(int chapter) { return engine::make<ChapterView>(chapter); }
    using QXBlockTouchLayer::init;
    bool init(int chapter);

    // Opens a stage, by the servers' number, at a difficulty.
    void setCursor(int stage, int difficulty);
    void close() { removeFromParent(); }

  private:
    void showContent();
    void addStage(PointModel& stage);
    bool canFight(const PointModel& stage) const;
    bool isFurthest(const PointModel& stage) const;
    void stageTapped(const PointModel& stage);

    void addStars();
    void addBonus(const ChapterBonus& bonus, engine::Vec2 at);

    ChapterModel& chapter() const;

    int id_ = 0;
    ChapterOffice* office_ = nullptr;
    engine::Node* content_ = nullptr;
};
