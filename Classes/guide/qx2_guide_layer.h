#pragma once
// Shows the live tutorial's current step, and goes on as soon as the step's event has happened. When a main
// step ends it stays empty; the next scene begins with the next one.

#include "Classes/guide/guide_overlay.h"

struct QX2GuideData;

class QX2GuideLayer : public GuideOverlay {
  public:
    using Layer::init;
    bool init(QX2GuideDelegate* owner);

    void battleEnded(bool won) override;
    void onEntered() override;
    void onLeave() override;
    bool touchBegan(engine::Touch* touch) override;

  private:
    void loadGuideData(const QX2GuideData& step);
    engine::Ref<QX2GuideNode> takeNode();
    void removeNode();
    void goOn();
    void pauseBattle();
};
