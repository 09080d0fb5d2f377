#pragma once
// What fills the window when the player has reached a new level, or bought coins.

#include <array>

#include "Classes/UI/effects/qx_effect_manager.h"
#include "engine/anim/animation.h"

// Plays a section of an animation in the middle of the window.
class AnimatedEffect : public QXEffectLayer, public engine::AnimationListener {
  public:
    using Layer::init;
    // False when the file cannot be read.
    bool init(const std::string& file);
    void onSectionEnd(int, const std::string&) override { removeFromParent(); }

  protected:
    engine::Animation* animation_ = nullptr;
};

class QXLevelUpEffectLayer : public AnimatedEffect {
  public:
    static QXLevelUpEffectLayer* create(int level);
    using AnimatedEffect::init;
    bool init(int level);
    QXEffectType getEffectType() const override { return EFFECT_LEVEL_UP; }
    void play() override;

  private:
    void showNumber(int place, int number);
    // Three digits each, in the order in which the animation has places for them.
    std::array<int, 7> numbers_{};
    std::string folder_;
};

class QXGetMoneyEffectLayer : public AnimatedEffect {
  public:
    static QXGetMoneyEffectLayer* create();
    QXEffectType getEffectType() const override { return EFFECT_COINS; }
    void play() override;
};
