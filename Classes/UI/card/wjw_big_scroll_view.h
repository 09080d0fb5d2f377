#pragma once
// The strip of cards of the screens that pick a general: it tells its owner what is tapped and which card
// comes into focus, and sorts those who stand in line to the front.

#include "Classes/UI/components/qx_scale_scroll_view.h"
#include "Classes/UI/components/qx_ui_event_delegate.h"

class QXCard;

class WjwBigScrollView : public QXScaleScrollView {
  public:
    static WjwBigScrollView* create() { return engine::make<WjwBigScrollView>(); }
    void setDelegate(ScaleScrollDelegate* delegate) { delegate_ = delegate; }

    // By an option of the sort picker, 0 to 7; others keep the order. Those in line come first all the same,
    // then those who assist.
    void toSort(int option);

    // Null when there is none; the index is left alone then.
    QXCard* getFirstQXCardByModelID(int modelId, int& index) const;
    // The strongest one who can still rise in level.
    QXCard* getFirstQXCardByMinStar(int& index) const;
    // Of the card in focus, over the screen.
    void showDetail();

    // Of two touches within a second the later one is refused, whichever strip they are on, and the next one
    // taken.
    bool touchBegan(engine::Touch* touch) override;

  protected:
    void list_Click(int index) override;
    void list_CellActive(Cell* cell) override;
    void list_MoveAnimFinish() override;

  private:
    engine::Listener<ScaleScrollDelegate> delegate_;
};
