// The points arena: opponents, morale, rankings and the point shop.
#include <algorithm>

#include "server/answers/answers.h"
#include "server/fights.h"
#include "server/rewards.h"
#include "server/season.h"

namespace stand_in {

namespace {

// Runs the points arena: its calendar, opponents, fights, rankings and point shop. attack ties
// these together, spending morale and, after a victory, adding the same points to the shop
// balance, the season score and ARENA_POINTS before title and streak are looked at. Buying lowers
// the shop balance alone, so it costs no place in the ranking. The searches for the next streak
// and the next award take the first row above the current value, so those tables must be in
// ascending order.
void tellSeason(Session& session) {
    const SeasonTime now = seasonNow(session.world);
    PointPVPStartTime season;
    season.set_currenttime(session.world.clock.milliseconds());
    // Counts back from the time just set rather than reading the clock again, so the two values
    // agree exactly.
    season.set_starttick(season.currenttime() - now.into);
    season.set_days(kSeasonDays);
    season.set_shutdown(now.phase == SeasonPhase::Resting);
    season.set_season(now.number);
    session.reply(season);
}

// More for those who are hard to beat.
int pointsFor(Session& session, const Player& rival) {
    // At least 1, as it is the divisor below.
    const int mine = std::max(1, powerOf(*session.player, session.world));
    // An equal rival is worth 20 points, one half as strong again 30. From three times the
    // player's power it stays at 60, and from a quarter downwards at 5. The product is formed in
    // 64 bits because a large power times 20 may not fit an int.
    const std::int64_t strength = std::int64_t{powerOf(rival, session.world)} * 20 / mine;
    return static_cast<int>(std::clamp<std::int64_t>(strength, 5, 60));
}

// Those who are about as strong as the player, the weakest first.
void listOpponents(Session& session) {
    constexpr std::size_t kOpponents = 5;
    const auto power = [&](const Player* player) { return powerOf(*player, session.world); };
    std::vector<std::pair<int, const Player*>> rivals;
    // The constant worth turns ranked into a plain list of players; the real order is made below.
    // Players without a line-up are left out, as is the player himself.
    for (const Player* rival : session.world.ranked([](const Player&) { return 0; }))
        if (rival != session.player && rival->line_up_size() > 0)
            rivals.emplace_back(std::abs(power(rival) - power(session.player)), rival);
    std::stable_sort(rivals.begin(), rivals.end(), [](auto& a, auto& b) { return a.first < b.first; });
    // Cuts to the five closest in power, which is why the sort by difference comes first and the
    // sort by power after it. The minimum keeps resize from adding null rivals when there are
    // fewer than five.
    rivals.resize(std::min(rivals.size(), kOpponents));
    std::stable_sort(rivals.begin(), rivals.end(),
                     [&](auto& a, auto& b) { return power(a.second) < power(b.second); });
    for (const auto& [difference, rival] : rivals) {
        CombatStatistics side = sideOf(*rival, session.world);
        side.set_points(pointsFor(session, *rival));
        // One message for each opponent, so with no rivals nothing is sent.
        session.reply(side);
    }
}

// Rewards for victories in a row; the last one comes again each time that as many more are won.
int nextStreak(World& world, int streak) {
    // Stays 1 for an empty table, so every victory is then the next step and the division below is
    // sound. With rows for 3, 5 and 10 wins, a streak of 5 leads to 10, and one of 12 to (12 / 10
    // + 1) * 10 = 20.
    int wins = 1;
    for (const Json::Value& row : world.tables.table("wins_bonus"))
        if (wins = std::max(1, number(row, "wins")); wins > streak) return wins;
    return (streak / wins + 1) * wins;
}

int coinsForStreak(World& world, int streak) {
    // A streak pays when it is exactly what the one before it was heading for. With rows 3, 5 and
    // 10, a streak of 5 pays and 6 does not; 20 pays again, with the money of the last row.
    if (nextStreak(world, streak - 1) != streak) return 0;
    int coins = 0;
    for (const Json::Value& row : world.tables.table("wins_bonus"))
        if (number(row, "wins") <= streak) coins = number(row, "money");
    return coins;
}

// Of the awards for points; below 0 when the player has reached them all.
int nextAwardAt(Session& session) {
    for (const Json::Value& row : session.world.tables.table("pvp_server_bonus"))
        if (number(row, "point") > session.player->season_points()) return number(row, "point");
    return -1;
}

// The screen expects two more messages that nothing asks for.
void tellStanding(Session& session) {
    const SeasonTime now = seasonNow(session.world);
    const Player& player = *session.player;
    SelfPVPInfo standing;
    standing.set_points(player.season_points());
    // A player without season points has no place yet and is shown as -1.
    standing.set_rankid(player.season_points() > 0 ? seasonPlace(session.world, player) : -1);
    standing.set_nextpoints(nextAwardAt(session));
    standing.set_winstreak(player.win_streak());
    standing.set_nextwinstreak(nextStreak(session.world, player.win_streak()));
    session.reply(standing);
    liftSpirits(session);
    tellSpirits(session);
    SeasonRemainder left;
    left.set_tick(now.left);
    session.send(MessageId::SeasonRemainder, left);
}

void rewardStreak(Session& session) {
    const int streak = session.player->win_streak(), coins = coinsForStreak(session.world, streak);
    if (!coins) return;
    session.change(COINS, coins);
    ::Reward notice;
    // The notice is the protocol message from the global namespace, not the Reward that grant
    // takes.
    notice.set_money(coins);
    notice.set_streak(streak);
    session.send(MessageId::Reward, notice);
}

// The last matching row wins, so higher titles belong further down. Points and place both count,
// so attack calls this after adding the points.
void raiseTitle(Session& session) {
    int title = 0;
    for (const Json::Value& row : session.world.tables.table("pvp_title")) {
        const int place = number(row, "need_rank");
        // A need_rank of 0 asks for no place. Otherwise the place must be below it: with 10, place
        // 9 passes and 10 does not.
        if (number(row, "need_point") <= trait(*session.player, ARENA_POINTS) &&
            (place == 0 || seasonPlace(session.world, *session.player) < place))
            title = number(row, "id");
    }
    // A title once reached is kept, even if the place that earned it is lost.
    if (title > trait(*session.player, ARENA_TITLE)) session.set(ARENA_TITLE, title);
}

float titleBonus(Session& session, const Player& player) {
    const Json::Value& row = session.world.tables.row("pvp_title", "id", trait(player, ARENA_TITLE));
    // A percentage becomes a factor: 15 gives 1.15.
    return 1 + static_cast<float>(number(row, "power_addition")) / 100;
}

void attack(Session& session, const PVP& request) {
    constexpr float kFullForce = 1.8f;
    constexpr int kCoins = 1000;
    Player& player = *session.player;
    const Player* rival = session.world.player(request.actorid());
    // An attack in full force takes kMostSpirits morale at once, an ordinary one takes 1.
    const int needed = request.isinfull() ? kMostSpirits : 1;
    // Morale regained since the last look has to be credited before it is compared with what is
    // needed.
    liftSpirits(session);
    if (!rival || rival == &player || player.morale() < needed ||
        seasonNow(session.world).phase != SeasonPhase::Fighting)
        return session.reply(kRefused);
    const int points = pointsFor(session, *rival);
    // Spent before the outcome is known, so a defeat costs the same as a victory.
    player.set_morale(player.morale() - needed);
    const float force = request.isinfull() ? kFullForce : 1;
    // Full force strengthens the attacker's side alone: a title factor of 1.15 becomes 1.15 * 1.8
    // = 2.07, while the rival keeps his own title bonus.
    const Fight result = fight(session.world, player, *rival,
                               {titleBonus(session, player) * force, titleBonus(session, *rival)});
    // Must be set before rewardStreak, which reads the new streak; a defeat starts it again from
    // 0.
    player.set_win_streak(result.won ? player.win_streak() + 1 : 0);
    auto reply = session.replyOf<PVPRes>();
    *reply.mutable_replay() = result.record;
    reply.mutable_replay()->set_prizepoint(result.won ? points : 0);
    reply.mutable_replay()->set_prizemoney(result.won ? kCoins : 0);
    if (result.won) {
        player.set_store_points(storePoints(*session.player) + points);
        player.set_season_points(player.season_points() + points);
        session.change(ARENA_POINTS, points);
        raiseTitle(session);
        session.change(COINS, kCoins);
        rewardStreak(session);
    }
    session.reply(reply);
    tellSpirits(session);
}

// A way other than kByItem is paid in premium currency. Morale is raised only after the item or
// the payment has been taken.
void recoverMorale(Session& session, const RecoverMorale& request) {
    enum Way { kByItem = 1, kByPremium = 2 };
    constexpr int kItem = 3045;
    const int count = std::clamp(request.count(), 1, kMostSpirits);
    if (request.recoverway() == kByItem) {
        if (!session.spend({kItem, count})) return session.reply(kRefused);
    } else if (!session.pay(PREMIUM, session.world.price("GetRMBCostBuyGoldClarion"))) {
        return;
    }
    // Ingots lift them as high as they can be.
    const int gained = request.recoverway() == kByItem ? count : kMostSpirits;
    session.player->set_morale(std::min(kMostSpirits, session.player->morale() + gained));
    tellSpirits(session);
    session.reply();
}

void rank(Session& session, const GetRank& request) {
    const auto ranked = bySeason(session.world);
    auto list = session.replyOf<GetRankRes>();
    // Places count from 0 and the requested end is included, hence the 1: head 0 and end 9 give
    // ten rows.
    const int end = std::min<int>(std::max(0, request.end()) + 1, static_cast<int>(ranked.size()));
    for (int place = std::max(0, request.head()); place < end; ++place)
        *list.add_rankinfos() = standingOf(*ranked[place], place);
    session.reply(list);
}

// Reads the table kept in the world's state instead of ranking anew, so current points do not
// affect it.
void lastRank(Session& session, const GetRank& request) {
    auto list = session.replyOf<GetRankRes>();
    for (const RankInfo& row : session.world.state().last_season())
        if (row.rank() >= request.head() && row.rank() <= request.end()) *list.add_rankinfos() = row;
    session.reply(list);
}

// A limit of 0 puts no cap on purchases in buyForPoints.
struct Offer {
    int model, price, limit;
};

std::vector<Offer> offersOf(Session& session) {
    std::vector<Offer> offers;
    const Json::Value& row = seasonRow(session.world, "pvp_point_shop");
    const auto models = numbers(row, "item_id"), prices = numbers(row, "price"),
               limits = numbers(row, "limit");
    // The columns belong together by position. An item without a price is dropped, and one without
    // a limit gets 0: three items with two prices make two offers.
    for (std::size_t i = 0; i < models.size() && i < prices.size(); ++i)
        offers.push_back({models[i], prices[i], i < limits.size() ? limits[i] : 0});
    return offers;
}

// Shows what is left for this player. The idx of an entry is the position in offersOf, and the
// client sends it back as buyidx, so the order must stay the same between the two.
PointShopDataAck shopOf(Session& session, ResultCode code = kOk) {
    auto shop = session.replyOf<PointShopDataAck>(code);
    const auto offers = offersOf(session);
    for (int i = 0; i < static_cast<int>(offers.size()); ++i) {
        const auto& taken = session.player->shop_taken();
        PointShopInfo& entry = *shop.add_info();
        entry.set_idx(i);
        // The list of what was taken may be shorter than the offers; positions beyond it count as
        // 0. A limit of 5 with 2 taken leaves 3.
        entry.set_num(std::max(0, offers[i].limit - (i < taken.size() ? taken[i] : 0)));
    }
    shop.set_storepoints(storePoints(*session.player));
    return shop;
}

void showShop(Session& session) { session.reply(shopOf(session)); }

void buyForPoints(Session& session, const PointShopDataReq& request) {
    const auto offers = offersOf(session);
    const int index = request.buyidx(), count = std::clamp(request.buynum(), 1, 999);
    // Refusals carry the whole shop, so the client gets the current amounts and balance with them.
    if (index < 0 || index >= static_cast<int>(offers.size()))
        return session.reply(shopOf(session, kRefused));
    const Offer& offer = offers[index];
    // The list grows with zeros up to the index, as it is both read and set at that position
    // below.
    auto& taken = *session.player->mutable_shop_taken();
    while (taken.size() <= index) taken.Add(0);
    if (offer.limit > 0 && taken[index] + count > offer.limit)
        return session.reply(shopOf(session, kRefused));
    if (offer.price * count > storePoints(*session.player)) return session.reply(shopOf(session, kRefused));
    session.player->set_store_points(storePoints(*session.player) - offer.price * count);
    taken.Set(index, taken[index] + count);
    grant(session, {0, 0, 0, 0, {{offer.model, count}}});
    // Built after points and stock have changed, so the answer already shows the new balance and
    // what remains.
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
        {MessageId::GetLastSeasonRank, answer(lastRank)},
        {MessageId::AskPointShop, answer(showShop)},
        {MessageId::PointShopDataReq, answer(buyForPoints)},
    };
}

}  // namespace stand_in
