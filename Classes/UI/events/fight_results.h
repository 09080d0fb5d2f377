#pragma once
// What a fight with the world boss has brought, and how a duel ended. Each leads back to its own screen.

#include "Classes/UI/components/fight_outcome_layer.h"

class SubmitPseudoInstantPVPAck;
class WorldBossPassAck;

class QXWorldBossResultLayer : public FightOutcomeLayer {
  public:
    static QXWorldBossResultLayer* create(const WorldBossPassAck& answer, int damage) {
        return engine::make<QXWorldBossResultLayer>(answer, damage);
    }
    bool init(const WorldBossPassAck& answer, int damage);
};

class QXArenaRTPKResultLayer : public FightOutcomeLayer {
  public:
    static QXArenaRTPKResultLayer* create(const SubmitPseudoInstantPVPAck& answer) {
        return engine::make<QXArenaRTPKResultLayer>(answer);
    }
    bool init(const SubmitPseudoInstantPVPAck& answer);
};
