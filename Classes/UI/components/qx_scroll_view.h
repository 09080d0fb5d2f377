#pragma once
// For pickers, whose container rests far past its ends, so that each option can come under a mark; its
// delegate also hears of the touches. A list that should stay in sight wants engine::ScrollView, which rests
// at its ends.

#include "engine/ui/scroll_view.h"

class QXScrollView;

class QXScrollViewDelegate {
  public:
    virtual ~QXScrollViewDelegate() = default;
    virtual void scrollViewDidScroll(QXScrollView*) {}
    // The finger has let go, and the inertia has ended.
    virtual void stopdeaccelerateScrolling(QXScrollView*) {}
    // False leaves the touch to others.
    virtual bool scrollViewccTouchBegin(engine::Touch*) { return true; }
    virtual void scrollViewccTouchMove(engine::Touch*) {}
    virtual void scrollViewccTouchEnd(engine::Touch*) {}
};

class QXScrollView : public engine::ScrollView, private engine::ScrollDelegate {
  public:
    static QXScrollView* create(engine::Size window, engine::Node* container = nullptr);
    bool init(engine::Size window, engine::Node* container) override;

    void setDelegate(QXScrollViewDelegate* delegate) { delegate_ = delegate; }
    // The container may rest anywhere from 45 % of the window below its start up to its own size.
    void setContainerSize(engine::Size size) override;
    void setMaxContainerOffset(engine::Vec2 offset) { maxOffset_ = offset; }
    engine::Vec2 maxOffset() const override { return maxOffset_; }
    engine::Vec2 minOffset() const override;

    void onEnter() override;
    bool touchBegan(engine::Touch* touch) override;
    void touchMoved(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;

  private:
    void scrolled(engine::ScrollView*) override;
    void scrollStopped(engine::ScrollView*) override;

    engine::Listener<QXScrollViewDelegate> delegate_;
    engine::Vec2 maxOffset_;
};
