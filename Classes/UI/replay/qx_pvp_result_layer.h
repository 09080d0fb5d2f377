#pragma once
// Who has won a fight that was watched, and what it brought.

#include "Classes/UI/components/fight_outcome_layer.h"

class PVPReplay;

class QXPVPResultLayer : public FightOutcomeLayer {
  public:
    struct Choices {
        std::function<void()> again, leave;
    };
    static QXPVPResultLayer* create(const PVPReplay& record, Choices choices) {
        return engine::make<QXPVPResultLayer>(record, std::move(choices));
    }
    bool init(const PVPReplay& record, Choices choices);

    static bool isVictory(const PVPReplay& record);
    // An activity has something for the player, who has not seen it yet.
    static bool awaitsActivityPrize();
};
