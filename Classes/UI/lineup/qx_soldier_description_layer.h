#pragma once
// A scroll that tells about the soldiers, one page a type. It is swiped from page to page.

#include "Classes/UI/components/qx_block_touch_layer.h"
#include "Classes/model/soldier_model.h"

class QXPageLayer;

class QXSoldierDescriptionLayer : public QXBlockTouchLayer {
  public:
    static QXSoldierDescriptionLayer* create() { return engine::make<QXSoldierDescriptionLayer>(); }
    bool init() override;
    void setPage(int soldierType);

    void onLeave() override;

  private:
    void addPages();

    QXPageLayer* pages_ = nullptr;
};

// The scroll in the middle of the window, and on it pages of 640 by 420.
QXPageLayer* addSoldierScroll(engine::Node* parent, int priority);
// One kind of soldiers, 320 by 420; also a page of the battle's help. Null without soldiers.
engine::Node* createSoldierInfo(const SoldierModel* soldier, bool unlocked);
