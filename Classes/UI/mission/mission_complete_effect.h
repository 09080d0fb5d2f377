#pragma once
// A banner that a mission is complete, for scripts and screens that want to celebrate it:
//   effects().addEffect(QXMissionCompleteEffectLayer::create(12));

#include "Classes/UI/effects/gain_effects.h"

class QXMissionCompleteEffectLayer : public AnimatedEffect {
  public:
    static QXMissionCompleteEffectLayer* create(int mission) {
        return engine::make<QXMissionCompleteEffectLayer>(mission);
    }
    using AnimatedEffect::init;
    bool init(int mission);
    QXEffectType getEffectType() const override { return EFFECT_LEVEL_UP; }
    void play() override;
};
