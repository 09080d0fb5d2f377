#pragma once
// What a new player is told before his first battle: each tap brings the next line, and the ones before it
// move up.

#include <vector>

#include "Classes/guide/qx2_guide_layer.h"

class QX2GuideStartTalkLayer : public engine::Layer, public QX2GuideDelegate {
  public:
    static engine::Scene* createScene();
    static QX2GuideStartTalkLayer* create() { return engine::make<QX2GuideStartTalkLayer>(); }

    // To the battle that has been prepared.
    void finishMainStep() override;
    void doStartDialog(const QX2GuideTalkData& line) override;

    void onEntered() override;
    void onLeave() override;
    bool touchBegan(engine::Touch*) override { return true; }

  private:
    std::vector<engine::Node*> lines_;  // oldest first
};
