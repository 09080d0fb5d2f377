// What a general is worth in a fight, by the same rules as in the game.
#pragma once

#include "server/world.h"

namespace stand_in {

struct Strength {
    int damage, health;
    int power() const { return health / 14 + damage / 2; }
};

// What a general does in the line-up, by his database id.
bool fights(const Player& owner, int card);
bool assists(const Player& owner, int card);

// With what he wears, and in line with the bonds and assistants there.
Strength strengthOf(const Goods& card, const Player& owner, World& world);

// What an assistant adds to those who fight by his own power, in thousandths.
int assistance(const AssistantData& place, const Player& owner, World& world);
// What all assistants add together.
Strength assistanceOf(const Player& owner, World& world);

}  // namespace stand_in
