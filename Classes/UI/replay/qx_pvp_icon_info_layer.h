#pragma once
// The heads of a side's generals in a column: in each row whoever fights there now.

#include "Classes/battle/replay/fight_replay.h"
#include "engine/scene/node.h"

class QXPVPIconInfoLayer : public engine::Node {
  public:
    static QXPVPIconInfoLayer* create() { return engine::make<QXPVPIconInfoLayer>(); }
    bool init() override;

    void setFight(const FightReplay& fight);
    // Whoever has fallen gives place to the one behind him.
    void refresh(const FightReplay& fight);

  private:
    struct Head {
        engine::Node* icon;
        engine::Node* mask;  // over the dead
    };
    engine::Node* heads_ = nullptr;
    std::array<std::vector<Head>, 2> sides_;  // by place
};
