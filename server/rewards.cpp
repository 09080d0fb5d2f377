#include "server/rewards.h"

namespace stand_in {

namespace {

// The next level always takes a little longer.
int expAfter(int needed) { return needed + needed / 5 + 20; }

void addExp(Session& session, int gained) {
    int exp = trait(*session.player, EXP) + gained;
    int needed = std::max(1, trait(*session.player, EXP_NEEDED));
    int levels = 0;
    for (; exp >= needed; ++levels) {
        exp -= needed;
        needed = expAfter(needed);
    }
    session.set(EXP, exp);
    if (!levels) return;
    session.set(EXP_NEEDED, needed);
    session.change(LEVEL, levels);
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
    for (std::size_t i = 0; i + 1 < cells.size(); i += 2)
        if (cells[i] > 0 && cells[i + 1] > 0) piles.push_back({cells[i], cells[i + 1]});
    return piles;
}

std::vector<PrizeGoodsInfo> grant(Session& session, const Reward& reward, Naming naming) {
    if (reward.coins) session.change(COINS, reward.coins);
    if (reward.premium) session.change(PREMIUM, reward.premium);
    if (reward.generalPoints) session.change(GENERAL_POINTS, reward.generalPoints);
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
