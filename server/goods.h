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

using GoodsList = google::protobuf::RepeatedPtrField<Goods>;

// The property list that the client's models are filled from. A general is as strong as what he wears of all
// the goods.
void describeGoods(const Goods& goods, const GoodsList& all, Tables& tables,
                   google::protobuf::RepeatedPtrField<SinglePropInfo>& properties);

// A player's side as arenas, profiles and replays show it.
CombatStatistics sideOf(const Player& player, World& world);
int powerOf(const Player& player, World& world);

}  // namespace stand_in
