// Fights that the server decides; the game only replays them.
#pragma once

#include "server/world.h"

namespace stand_in {

struct Fight {
    int id;  // for a later replay
    PVPReplay record;
    bool won;  // by the attacker
};

Fight fight(World& world, const Player& attacker, const Player& defender);

}  // namespace stand_in
