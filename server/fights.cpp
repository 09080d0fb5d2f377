/*
 * Settles a fight by one comparison of powers, then writes down both sides, the winner and a seed.
 */
#include "server/fights.h"

#include "server/goods.h"

namespace stand_in {

// Draws from 0 to 40 make the attacker count for 80 to 120 percent: 1000 beats 1200 only on the
// highest draw, as a tie is his.
bool beats(World& world, double attacker, double defender) {
    constexpr int kLeastLuck = 80, kLuck = 41;  // percent of the attacker's power
    return attacker * (kLeastLuck + world.random(kLuck)) / 100 >= defender;
}

Fight fight(World& world, const Player& attacker, const Player& defender, Bonus bonus) {
    Fight result;
    result.won =
        beats(world, bonus.attacker * powerOf(attacker, world), bonus.defender * powerOf(defender, world));
    result.record.set_seed(1 + world.random(1000000));
    result.record.set_winnerid(result.won ? attacker.role() : defender.role());
    *result.record.mutable_attkcombat() = sideOf(attacker, world);
    *result.record.mutable_defcombat() = sideOf(defender, world);
    // sideOf writes a bonus of 1, so these have to follow the copies.
    result.record.mutable_attkcombat()->set_titlebonus(bonus.attacker);
    result.record.mutable_defcombat()->set_titlebonus(bonus.defender);
    return result;
}

}  // namespace stand_in
