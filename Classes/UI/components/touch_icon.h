#pragma once
// Base of portraits and icons: tells its listener that a finger moves on it, lets go, is taken from it, or
// has tapped it twice.

#include "Classes/UI/components/qx_touch_able_sprite.h"

class TouchIcon : public QXTouchAbleSprite {
  public:
    void touchMoved(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;
    void touchCancelled(engine::Touch* touch) override;

  protected:
    bool soundsOnTouch() const override { return false; }
    // Whether a tutorial has a say in its release, and hears of it.
    virtual bool tutorialListens() const { return false; }
    void tappedTwice() override;
    // On stage the old picture fades into the new one. A file that cannot be read changes nothing.
    void showPicture(const std::string& path);
};
