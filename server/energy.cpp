/*
 * Works out energy from a stored start time whenever it is asked, with no timer running.
 * recoverEnergy moves that start on and secondsToEnergy counts from it, so the first has to run
 * before the second for a current answer.
 */
#include "server/energy.h"

#include <algorithm>

namespace stand_in {

namespace {

int secondsForOne(World& world) {
    constexpr Json::ArrayIndex kRow = 13;
    constexpr int kUsual = 480;
    const Json::Value& rows = world.tables.table("client_config");
    // At least 1, because recoverEnergy divides by it.
    return rows.isArray() && rows.isValidIndex(kRow) ? std::max(1, number(rows[kRow], "v", kUsual)) : kUsual;
}

}  // namespace

bool recoverEnergy(Player& player, World& world) {
    const int now = world.clock.seconds(), pause = secondsForOne(world);
    const int energy = trait(player, ENERGY), room = std::max(0, trait(player, ENERGY_MAX) - energy);
    const int waited = player.has_energy_since() ? now - player.energy_since() : -1;
    // With a pause of 480 and 1000 seconds waited, 2 points grow and the start moves on by 960, so
    // the other 40 seconds still count.
    const int grown = std::clamp(waited / pause, 0, room);
    // Who has all he can have begins to wait when he spends some.
    player.set_energy_since(waited < 0 || grown == room ? now : player.energy_since() + grown * pause);
    setTrait(player, ENERGY, energy + grown);
    return grown > 0;
}

int secondsToEnergy(const Player& player, World& world) {
    const int pause = secondsForOne(world);
    return std::clamp(player.energy_since() + pause - world.clock.seconds(), 1, pause);
}

int mostEnergy(World& world, int level) { return world.price("GetEnergyMax", {level}); }

// With 30 gained and a limit of 60, 50 becomes 60 while 70 stays 70.
int energyAtLevel(World& world, int level, int before) {
    return std::max(before,
                    std::min(before + world.price("GetEnergyRecover", {level}), mostEnergy(world, level)));
}

}  // namespace stand_in
