#pragma once
// A picture that calls a handler as soon as a finger lands on it; base of icons, heads and carousel cells.

#include "Classes/UI/components/qx_ui_event_delegate.h"
#include "engine/render/sprite.h"

class QXTouchAbleSprite : public engine::Sprite, public engine::TouchDelegate {
  public:
    using Handler = std::function<void(QXTouchAbleSprite*)>;
    static constexpr int defaultPriority = -128;

    // Without a path, or when the picture is missing, it is empty.
    static QXTouchAbleSprite* createWithImgName(const std::string& picture, Handler touched = {});
    static QXTouchAbleSprite* createWithFrameName(const std::string& frame, Handler touched = {});
    using Sprite::init;
    bool init(const std::string& picture, Handler touched);

    // Without a handler it takes no touches.
    void setMenuHandler(Handler touched);
    void setHandlerPriority(int priority);
    // Told indxDoubleClick(tag) of two taps within one second.
    void setUIDelegate(QXUIEventDelegate* delegate) { delegate_ = delegate; }
    virtual bool containsPoint(engine::Vec2 world) const { return worldBox().contains(world); }

    bool touchBegan(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;
    void touchCancelled(engine::Touch* touch) override { touchEnded(touch); }
    void onEnter() override;
    void onLeave() override;

  protected:
    virtual bool soundsOnTouch() const { return true; }
    // Else the handler is called by whoever answers later.
    virtual bool answersAtOnce() const { return true; }
    void answer();
    virtual void tappedTwice();

    UIListener delegate_;

  private:
    void registerTouch();

    Handler touched_;
    int priority_ = defaultPriority;
    int lastTouchEnd_ = 0;
};
