#pragma once
// A story in pictures, before the first battle. A tap after its first part leads on.

#include "engine/anim/animation.h"
#include "engine/scene/layer.h"

class QXStartCGLayer : public engine::Layer, public engine::AnimationListener {
  public:
    static QXStartCGLayer* create() { return engine::make<QXStartCGLayer>(); }
    // With the lesson that leads into the battle.
    static engine::Scene* createScene();
    bool init() override;

    void onSectionEnd(int id, const std::string& section) override;
    bool touchBegan(engine::Touch* touch) override;

  private:
    engine::Animation* story_ = nullptr;
    bool mayLeave_ = false;
};
