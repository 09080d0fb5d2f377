#pragma once
// The live tutorial: one layer over each scene, which follows what the player does.

#include <string>

#include "engine/scene/layer.h"

class QX2GuideLayer : public engine::Layer {
  public:
    // True: the tap belongs to the tutorial, and what it hit does nothing.
    bool takesTap(const engine::Touch*) { return false; }
    // Of the step on show.
    std::string getCurTriggerName() const { return {}; }
};

class QX2GuideManager {
  public:
    static QX2GuideManager* getInstance();

    QX2GuideLayer* createGuideLayer();
    QX2GuideLayer* getGuideLayer() const { return layer_; }
    void removeGuideLayer();
    // Something happened that a step may wait for.
    void trigged(const std::string& event);
    // Whether the step on show waits for that.
    bool waitsFor(const std::string& event) const { return layer_ && layer_->getCurTriggerName() == event; }
    // A tap on something that can be tapped. False: the tutorial has taken it; else it hears of the tap.
    bool offerTap(const engine::Touch* touch);
    // Forgets the loaded steps.
    void clear() {}

  private:
    engine::Ref<QX2GuideLayer> layer_;
};
