#pragma once
// The live tutorial: one layer over each scene, which follows what the player does.

#include <string>

#include "engine/scene/layer.h"

class QX2GuideLayer : public engine::Layer {
  public:
    // Of the step on show.
    std::string getCurTriggerName() const { return {}; }
};

class QX2GuideManager {
  public:
    static QX2GuideManager* getInstance();

    QX2GuideLayer* createGuideLayer();
    QX2GuideLayer* getGuideLayer() const { return layer_; }
    void removeGuideLayer();
    void trigged(const std::string& /*event*/) {}
    // Forgets the loaded steps.
    void clear() {}

  private:
    engine::Ref<QX2GuideLayer> layer_;
};
