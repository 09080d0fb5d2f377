// How an owned object looks on the wire.
#pragma once

#include "Classes/proto/Container.pb.h"
#include "Classes/proto/Pvp.pb.h"
#include "server/world.h"

namespace stand_in {

enum class Container { Cards, Equipment, Items, Gems, Chips };

// What stands in a socket of equipment that holds no gem.
inline constexpr int kEmptySocket = 0, kClosedSocket = 4255;

Container containerOf(int model);

// The property list that the client's models are filled from.
void describeGoods(const Goods& goods, const Player& owner, World& world,
                   google::protobuf::RepeatedPtrField<SinglePropInfo>& properties);

// A player's side as arenas, profiles and replays show it.
CombatStatistics sideOf(const Player& player, World& world);
int powerOf(const Player& player, World& world);

}  // namespace stand_in
