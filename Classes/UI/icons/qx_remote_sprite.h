#pragma once
// An icon whose picture may still be on its way: another one stands for it, and gives place when it arrives.

#include "Classes/UI/components/touch_icon.h"

class QXRemoteSprite : public TouchIcon {
  public:
    static QXRemoteSprite* createWithResId(int resId, Handler touched = {});

    // 0: stays as it is.
    void setResId(int resId);
    int resId() const { return resId_; }

    void onEnter() override;
    void onLeave() override;

  private:
    int resId_ = 0;
};
