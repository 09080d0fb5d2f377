// Fights that the server decides; the game only replays them.
#pragma once

#include "server/world.h"

namespace stand_in {

struct Fight {
    PVPReplay record;
    bool won;  // by the attacker
};

// What makes a whole side stronger than its generals are.
struct Bonus {
    float attacker = 1, defender = 1;
};

Fight fight(World& world, const Player& attacker, const Player& defender, Bonus bonus = {});
// By their power, and some luck.
bool beats(World& world, double attacker, double defender);

}  // namespace stand_in
