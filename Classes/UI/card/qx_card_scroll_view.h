#pragma once
// The generals who are free for the line-up. A finger that leaves the strip upwards takes a card along; one
// that moves sideways scrolls.

#include "Classes/UI/card/qx_card.h"
#include "engine/input/touch.h"

class QXCardScrollView : public QXScaleScrollView {
  public:
    using Dragged = std::function<void(QXCard*, engine::TouchPhase, engine::Touch*)>;

    static QXCardScrollView* create(Dragged dragged);
    using QXScaleScrollView::init;
    bool init(Dragged dragged);

    // The one in the focus slot.
    QXCard* current() const { return static_cast<QXCard*>(getCellByIndexInFilter(getSelectID())); }
    // 0 for all.
    void showNation(int nation);

    // An empty one leaves the finger to the line-up, so that a lesson's drag ends with nobody left to carry.
    bool touchBegan(engine::Touch* touch) override {
        return getCellNum() > 0 && QXScaleScrollView::touchBegan(touch);
    }

  protected:
    void list_TouchBegin(engine::Touch* touch) override;
    bool list_TouchMove(engine::Touch* touch) override;
    void list_TouchEnd(engine::Touch* touch) override;

  private:
    enum class Drag { idle, armed, carrying };
    QXCard* cardUnder(const engine::Touch* touch) const;

    Dragged dragged_;
    engine::Ref<QXCard> held_;
    Drag drag_ = Drag::idle;
};
