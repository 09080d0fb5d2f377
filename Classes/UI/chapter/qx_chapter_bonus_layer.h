#pragma once
// What the stars of a chapter earn, and how many the player has.

#include "Classes/UI/components/qx_block_touch_layer.h"

class ChapterOffice;

class QXChapterBonusLayer : public QXBlockTouchLayer {
  public:
    // The office of the screen below, which claims the rewards.
    static QXChapterBonusLayer* create(int chapter, ChapterOffice* office) {
        return engine::make<QXChapterBonusLayer>(chapter, office);
    }
    using QXBlockTouchLayer::init;
    bool init(int chapter, ChapterOffice* office);
    void refresh();

  private:
    void fillRow(engine::Node* row, size_t index);

    int chapter_ = 0;
    engine::Weak<ChapterOffice> office_;
    class ListView* list_ = nullptr;
};
