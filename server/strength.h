// What a general is worth in a fight, by the same rules as in the game.
#pragma once

#include "server/state.pb.h"
#include "server/tables.h"

namespace stand_in {

struct Strength {
    int damage, health;
    int power() const { return health / 14 + damage / 2; }
};

// With what he wears out of the goods.
Strength strengthOf(const Goods& card, const google::protobuf::RepeatedPtrField<Goods>& goods,
                    Tables& tables);

}  // namespace stand_in
