#pragma once
// Asks how a list is to be sorted: the player scrolls an option under the strip in the middle and taps it. A
// tap beside the options closes it without a choice.

#include <vector>

#include "Classes/UI/components/qx_block_touch_layer.h"
#include "Classes/UI/components/qx_scroll_view.h"
#include "Classes/UI/components/qx_ui_event_delegate.h"

class SortChooseLayer : public QXBlockTouchLayer, public QXScrollViewDelegate {
  public:
    // Null without an option, or without the pictures.
    static SortChooseLayer* create(const std::vector<std::string>& options);
    using QXBlockTouchLayer::init;
    bool init(const std::vector<std::string>& options);

    // Told onUISort(position of the option).
    void setDelegate(QXUIEventDelegate* delegate) { delegate_ = delegate; }
    // Puts the option under the strip.
    void moveToIndx(int option);
    void toSort(int option);

    void touchEnded(engine::Touch* touch) override;
    bool scrollViewccTouchBegin(engine::Touch* touch) override;
    void scrollViewccTouchMove(engine::Touch* touch) override;
    void scrollViewccTouchEnd(engine::Touch* touch) override;
    void stopdeaccelerateScrolling(QXScrollView* view) override;

  private:
    void addOptions(const std::vector<std::string>& options, engine::Vec2 centre);

    UIListener delegate_;
    engine::Ref<QXScrollView> list_;
    engine::Rect strip_;  // where a tap confirms
    int options_ = 0, selected_ = 0;
    // The finger on the list has neither moved it nor stopped it.
    bool tap_ = false;
};
