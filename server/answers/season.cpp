// The points arena: opponents, morale, rankings and the point shop.
#include <algorithm>

#include "server/answers/answers.h"
#include "server/fights.h"
#include "server/rewards.h"

namespace stand_in {

namespace {

constexpr int kMostMorale = 5;
constexpr int kMoraleTime = 1800;  // seconds for one point
constexpr int kSeasonDays = 7;
constexpr std::int64_t kSeasonLength = kSeasonDays * 86400000LL;

std::int64_t intoSeason(Session& session) { return session.world.clock.milliseconds() % kSeasonLength; }

void tellMorale(Session& session) {
    Morale state;
    state.set_rescode(kOk);
    state.set_morale(session.player->morale());
    state.set_tick((kMoraleTime - session.world.clock.seconds() % kMoraleTime) * 1000LL);
    state.set_count(0);
    session.send(MessageId::Morale, state);
}

void tellSeason(Session& session) {
    PointPVPStartTime season;
    const auto now = session.world.clock.milliseconds();
    season.set_starttick(now - intoSeason(session));
    season.set_days(kSeasonDays);
    season.set_shutdown(false);
    season.set_season(trait(*session.player, ARENA_ROUND));
    season.set_currenttime(now);
    session.reply(season);
}

int pointsFor(const Player& rival) { return 10 + trait(rival, LEVEL) / 5; }

std::vector<Player*> bySeason(Session& session) {
    return session.world.ranked([](const Player& player) { return player.season_points(); });
}

void listOpponents(Session& session) {
    constexpr int kOpponents = 3;
    int offered = 0;
    for (const Player* rival : bySeason(session)) {
        if (rival == session.player || rival->line_up_size() == 0) continue;
        CombatStatistics side = sideOf(*rival, session.world);
        side.set_points(pointsFor(*rival));
        session.reply(side);
        if (++offered == kOpponents) return;
    }
}

constexpr int kPointStep = 100, kStreakStep = 3;

// The screen expects two more messages that nothing asks for.
void tellStanding(Session& session) {
    const auto ranked = bySeason(session);
    SelfPVPInfo standing;
    standing.set_points(session.player->season_points());
    standing.set_rankid(
        static_cast<int>(std::find(ranked.begin(), ranked.end(), session.player) - ranked.begin()));
    standing.set_nextpoints((session.player->season_points() / kPointStep + 1) * kPointStep);
    standing.set_winstreak(session.player->win_streak());
    standing.set_nextwinstreak((session.player->win_streak() / kStreakStep + 1) * kStreakStep);
    session.reply(standing);
    tellMorale(session);
    SeasonRemainder left;
    left.set_tick(kSeasonLength - intoSeason(session));
    session.send(MessageId::SeasonRemainder, left);
}

void rewardWin(Session& session) {
    Reward gained;
    gained.coins = 1000;
    grant(session, gained);
    ::Reward notice;
    notice.set_money(gained.coins);
    if (session.player->win_streak() % kStreakStep == 0)
        notice.set_streak(session.player->win_streak());
    else
        notice.set_points(session.player->season_points());
    session.send(MessageId::Reward, notice);
}

void attack(Session& session, const PVP& request) {
    Player& player = *session.player;
    const Player* rival = session.world.player(request.actorid());
    const int needed = request.isinfull() ? kMostMorale : 1;
    if (!rival || rival == &player || player.morale() < needed) return session.reply(kRefused);
    player.set_morale(player.morale() - needed);
    const Fight result = fight(session.world, player, *rival);
    player.set_win_streak(result.won ? player.win_streak() + 1 : 0);
    const int points = result.won ? pointsFor(*rival) : 0;
    player.set_season_points(player.season_points() + points);
    session.change(ARENA_POINTS, points);
    auto reply = session.replyOf<PVPRes>();
    *reply.mutable_replay() = result.record;
    reply.mutable_replay()->set_prizepoint(points);
    session.reply(reply);
    if (result.won) rewardWin(session);
    tellMorale(session);
}

void recoverMorale(Session& session, const RecoverMorale& request) {
    enum Way { kByItem = 1, kByPremium = 2 };
    constexpr int kItem = 3045, kPrice = 50;
    const int count = std::clamp(request.count(), 1, kMostMorale);
    if (request.recoverway() == kByItem) {
        const auto& goods = session.player->goods();
        const auto owned =
            std::find_if(goods.begin(), goods.end(), [](const Goods& item) { return item.model() == kItem; });
        if (owned == goods.end() || owned->count() < count) return session.reply(kRefused);
        session.take(owned->id(), count);
    } else if (!session.pay(PREMIUM, kPrice)) {
        return;
    }
    session.player->set_morale(std::min(kMostMorale, session.player->morale() + count));
    tellMorale(session);
    session.reply();
}

void rank(Session& session, const GetRank& request) {
    const auto ranked = bySeason(session);
    auto list = session.replyOf<GetRankRes>();
    const int end = std::min<int>(request.end(), static_cast<int>(ranked.size()));
    for (int place = std::max(0, request.head()); place < end; ++place) {
        RankInfo& row = *list.add_rankinfos();
        row.set_rank(place);
        row.set_actorid(ranked[place]->role());
        row.set_name(ranked[place]->name());
        row.set_level(trait(*ranked[place], LEVEL));
        row.set_points(ranked[place]->season_points());
    }
    session.reply(list);
}

struct Offer {
    int model, price, limit;
};

std::vector<Offer> offersOf(Session& session) {
    const Json::Value& rows = session.world.tables.table("pvp_point_shop");
    std::vector<Offer> offers;
    if (!rows.isArray() || rows.empty()) return offers;
    const int round = trait(*session.player, ARENA_ROUND) % static_cast<int>(rows.size()) + 1;
    const Json::Value& row = session.world.tables.row("pvp_point_shop", "id", round);
    const auto models = numbers(row, "item_id"), prices = numbers(row, "price"),
               limits = numbers(row, "limit");
    for (std::size_t i = 0; i < models.size() && i < prices.size(); ++i)
        offers.push_back({models[i], prices[i], i < limits.size() ? limits[i] : 0});
    return offers;
}

PointShopDataAck shopOf(Session& session) {
    auto shop = session.replyOf<PointShopDataAck>();
    const auto offers = offersOf(session);
    for (int i = 0; i < static_cast<int>(offers.size()); ++i) {
        const auto& taken = session.player->shop_taken();
        PointShopInfo& entry = *shop.add_info();
        entry.set_idx(i);
        entry.set_num(std::max(0, offers[i].limit - (i < taken.size() ? taken[i] : 0)));
    }
    shop.set_storepoints(trait(*session.player, ARENA_POINTS));
    return shop;
}

void showShop(Session& session) { session.reply(shopOf(session)); }

void buy(Session& session, const PointShopDataReq& request) {
    const auto offers = offersOf(session);
    const int index = request.buyidx(), count = std::clamp(request.buynum(), 1, 999);
    if (index < 0 || index >= static_cast<int>(offers.size())) return session.reply(kRefused);
    const Offer& offer = offers[index];
    auto& taken = *session.player->mutable_shop_taken();
    while (taken.size() <= index) taken.Add(0);
    if (offer.limit > 0 && taken[index] + count > offer.limit) return session.reply(kRefused);
    if (!session.pay(ARENA_POINTS, offer.price * count)) return;
    taken.Set(index, taken[index] + count);
    session.give(offer.model, count);
    auto shop = shopOf(session);
    RewardItem& gained = *shop.add_items();
    gained.set_id(offer.model);
    gained.set_count(count);
    session.reply(shop);
}

}  // namespace

Answers seasonAnswers() {
    return {
        {MessageId::AskSeasonTime, answer(tellSeason)},
        {MessageId::AskSeasonOpponents, answer(listOpponents)},
        {MessageId::AskSelfPVPInfo, answer(tellStanding)},
        {MessageId::FightSeason, answer(attack)},
        {MessageId::RecoverMorale, answer(recoverMorale)},
        {MessageId::GetSeasonRank, answer(rank)},
        {MessageId::GetLastSeasonRank, answer(rank)},
        {MessageId::AskPointShop, answer(showShop)},
        {MessageId::PointShopDataReq, answer(buy)},
    };
}

}  // namespace stand_in
