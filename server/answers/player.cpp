// What a player buys for energy, coins and space, and how players are ranked.
#include <algorithm>

#include "server/answers/answers.h"
#include "server/energy.h"

namespace stand_in {

namespace {

// Sells energy, coins and card space for premium currency, reports the wait for energy, ranks
// players and answers codes. The purchases take payment first and change the player's traits only
// after pay has succeeded; when it fails they return without a reply of their own. BOUGHT_TODAY
// holds the counts of earlier purchases, from which the next price is found.
enum Purchase { kEnergy = 1, kMoneyTree = 2, kCardSpace = 3 };

// Two counters share the attribute: coins in the low half, energy in the high one.
constexpr int kOneEnergyPurchase = 1 << 16;

void buyEnergy(Session& session) {
    // Checked before paying, so a player with full energy is not charged.
    if (trait(*session.player, ENERGY) >= trait(*session.player, ENERGY_MAX)) return session.reply(kRefused);
    // A value of 131075 is 2 * 65536 + 3: two energy purchases here, three coin purchases in
    // buyCoins.
    const int bought = trait(*session.player, BOUGHT_TODAY) >> 16;
    if (!session.pay(PREMIUM, session.world.price("GetRMBCostBuyEnergy", {bought}))) return;
    session.change(BOUGHT_TODAY, kOneEnergyPurchase);
    session.set(ENERGY, trait(*session.player, ENERGY_MAX));
    session.reply();
}

void buyCoins(Session& session, int times) {
    const int bought = trait(*session.player, BOUGHT_TODAY) & 0xffff;
    int price = 0;
    // Prices depend on how many were bought before, so they are added up one by one: after 3
    // purchases, buying 2 costs the prices for 3 and 4. A negative price counts as 0 and cannot
    // lower the sum.
    for (int i = 0; i < times; ++i)
        price += std::max(0, session.world.price("GetRMBCostBuyMoney", {bought + i}));
    if (!session.pay(PREMIUM, price)) return;
    session.change(BOUGHT_TODAY, times);
    session.change(COINS, times * session.world.price("GetMoneyByRMB", {trait(*session.player, LEVEL)}));
    session.reply();
}

void buySpace(Session& session) {
    const int step = session.world.price("GetCardPKGNumByRMB");
    const int slots = trait(*session.player, BAG_SLOTS);
    // Slots divided by the step give the number of earlier purchases: 15 slots at 5 a time make 3.
    // A step of 0 would divide by zero, so the slots themselves are used then.
    if (!session.pay(PREMIUM, session.world.price("GetRMBCostBuyCardPKG", {step > 0 ? slots / step : slots})))
        return;
    session.change(BAG_SLOTS, step);
    session.reply();
}

void buy(Session& session, const RmbBuyEnergyReq& request) {
    constexpr int kMostAtOnce = 100;
    switch (request.ltype()) {
        case kEnergy:
            return buyEnergy(session);
        case kMoneyTree:
            // The limits hold the price loop to 100 rounds and turn a count of 0 or less into 1.
            return buyCoins(session, std::clamp(request.lbuycount(), 1, kMostAtOnce));
        case kCardSpace:
            return buySpace(session);
        default:
            return session.reply(kRefused);
    }
}

void tellEnergyTime(Session& session, const EnergyRevertTickReq&) {
    EnergyRevertTickAck ack;
    ack.set_nlefttick(secondsToEnergy(*session.player, session.world));
    session.reply(ack);
}

// Ranks start at 1 while the sorted list starts at 0, so rank 1 is ranked[0]. A range reaching
// past either end is cut, and one wholly outside gives an empty list.
void rankPlayers(Session& session, const RankListDataReq& request) {
    enum Kind { kByLevel = 4 };
    const auto worth = [&](const Player& player) {
        return request.ltype() == kByLevel ? trait(player, LEVEL) : powerOf(player, session.world);
    };
    auto ack = session.replyOf<RankListDataAck>();
    const auto ranked = session.world.ranked(worth);
    const int last = std::min<int>(request.nendrank(), static_cast<int>(ranked.size()));
    for (int rank = std::max(1, request.nbgnrank()); rank <= last; ++rank) {
        const Player& player = *ranked[rank - 1];
        LevelRankData& row = *ack.add_levelrank();
        row.set_nrank(rank);
        row.set_lactorid(player.role());
        row.set_szactorname(player.name());
        row.set_llevel(trait(player, LEVEL));
        row.set_larmypower(powerOf(player, session.world));
    }
    session.reply(ack);
}

// No text message is ever sent: the code is how the number ends. Other kinds tell of something.
void takeCode(Session& session, const CDKeyPrizeReq& request) {
    constexpr int kPhone = 1;
    constexpr std::size_t kCodeLength = 6;
    const std::string& number = request.mobile();
    // The length is tested first: subtracting 6 from a shorter unsigned size would wrap round, and
    // substr would throw.
    const bool wrong =
        request.ntype() == kPhone &&
        (number.size() < kCodeLength || number.substr(number.size() - kCodeLength) != request.verify());
    session.reply(wrong ? kRefused : kOk);
}

}  // namespace

Answers playerAnswers() {
    return {
        {MessageId::RmbBuyEnergyReq, answer(buy)},
        {MessageId::EnergyRevertTickReq, answer(tellEnergyTime)},
        {MessageId::CDKeyPrizeReq, answer(takeCode)},
        {MessageId::RankListDataReq, answer(rankPlayers)},
    };
}

}  // namespace stand_in
