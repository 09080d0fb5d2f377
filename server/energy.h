// Energy grows back by itself, also while the player is away, and each new level brings some.
#pragma once

#include "server/world.h"

namespace stand_in {

// False when nothing has grown since the last time.
bool recoverEnergy(Player& player, World& world);
// Until the next point.
int secondsToEnergy(const Player& player, World& world);

int mostEnergy(World& world, int level);
// What a player has after rising to that level. What was bought above the limit stays.
int energyAtLevel(World& world, int level, int before);

}  // namespace stand_in
