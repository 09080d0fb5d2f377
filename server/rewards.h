// What a player gains. Goods and attributes are pushed before the reply that tells of them.
#pragma once

#include "server/session.h"

namespace stand_in {

struct Pile {
    int model, count;
};

struct Reward {
    int coins = 0, exp = 0, premium = 0, generalPoints = 0;
    std::vector<Pile> goods;
    int energy = 0;
};

// Food is eaten and purses are emptied at once: what is left are goods to keep.
Reward unpack(Tables& tables, const Reward& reward);

// "{3001,2}{3002,1}" in a table cell.
std::vector<Pile> pilesIn(const Json::Value& row, const char* column);

// How the reply names what was gained: as the player's own objects, or as kinds of object.
enum class Naming { ByDatabaseId, ByModel };

std::vector<PrizeGoodsInfo> grant(Session& session, const Reward& reward, Naming naming = Naming::ByModel);

}  // namespace stand_in
