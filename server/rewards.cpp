/*
 * Turns table cells and rewards into changes of the player. grant unpacks the reward, pushes the
 * attributes through the session, then gives the remaining goods and returns how a reply should
 * list them; sending that reply is left to the caller.
 */
#include "server/rewards.h"

#include "server/energy.h"

namespace stand_in {

namespace {

// The next level always takes a little longer.
int expAfter(int needed) { return needed + needed / 5 + 20; }

// Several levels may be gained at once. With 90 held, 100 needed and 150 gained, 240 - 100 leaves
// 140, the next need is 100 + 20 + 20 = 140, and so a second level leaves 0 with 188 needed.
void addExp(Session& session, int gained) {
    Player& player = *session.player;
    int exp = trait(player, EXP) + gained;
    int needed = std::max(1, trait(player, EXP_NEEDED));
    int levels = 0;
    for (; exp >= needed; ++levels) {
        exp -= needed;
        needed = expAfter(needed);
    }
    session.set(EXP, exp);
    if (levels) session.set(EXP_NEEDED, needed);
    // The game celebrates each level with the energy from before it.
    for (; levels > 0; --levels) {
        session.change(LEVEL, 1);
        const int level = trait(player, LEVEL);
        session.set(ENERGY_MAX, mostEnergy(session.world, level));
        session.set(ENERGY, energyAtLevel(session.world, level, trait(player, ENERGY)));
    }
}

PrizeGoodsInfo prizeOf(int id, int count, Container container) {
    PrizeGoodsInfo prize;
    prize.set_ngoodsid(id);
    prize.set_ngoodscount(count);
    prize.set_ncontainertype(static_cast<int>(container));
    return prize;
}

}  // namespace

std::vector<Pile> pilesIn(const Json::Value& row, const char* column) {
    std::vector<Pile> piles;
    const auto cells = numbers(row, column);
    // Cells come in pairs of model and count; an odd last one is ignored. 3001, 2, 3002, 0 gives a
    // single pile.
    for (std::size_t i = 0; i + 1 < cells.size(); i += 2)
        if (cells[i] > 0 && cells[i + 1] > 0) piles.push_back({cells[i], cells[i + 1]});
    return piles;
}

Reward unpack(Tables& tables, const Reward& reward) {
    Reward unpacked = reward;
    unpacked.goods.clear();
    for (const Pile& pile : reward.goods) {
        const Json::Value& kind = tables.model(pile.model);
        const int coins = number(kind, "money_get"), energy = number(kind, "energy_get");
        // Three pieces worth 50 coins each add 150. What gives coins or energy is used up and does
        // not stay among the goods.
        unpacked.coins += coins * pile.count;
        unpacked.energy += energy * pile.count;
        if (!coins && !energy) unpacked.goods.push_back(pile);
    }
    return unpacked;
}

std::vector<PrizeGoodsInfo> grant(Session& session, const Reward& packed, Naming naming) {
    // A reward that was unpacked before passes unchanged, since its goods give neither coins nor
    // energy.
    const Reward reward = unpack(session.world.tables, packed);
    if (reward.coins) session.change(COINS, reward.coins);
    if (reward.premium) session.change(PREMIUM, reward.premium);
    if (reward.generalPoints) session.change(GENERAL_POINTS, reward.generalPoints);
    if (reward.energy) session.change(ENERGY, reward.energy);
    if (reward.exp) addExp(session, reward.exp);
    std::vector<PrizeGoodsInfo> prizes;
    for (const auto& [model, count] : reward.goods) {
        const Goods& given = session.give(model, count);
        const int named = naming == Naming::ByDatabaseId ? given.id() : model;
        prizes.push_back(prizeOf(named, count, containerOf(model)));
    }
    return prizes;
}

}  // namespace stand_in
