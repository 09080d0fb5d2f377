/*
 * Works out the season from the world's clock and brings the stored state up to it. keepSeason
 * closes a finished season, in the order final points, results, fresh start, and then sets the
 * points of the players without an account for the current one. The rest ranks players, keeps the
 * points to spend, and lets spirits rise with time. Nothing here runs on a timer: state catches up
 * whenever a caller asks.
 */
#include "server/season.h"

#include <algorithm>
#include <cmath>

#include "server/answers/answers.h"
#include "server/calendar.h"

namespace stand_in {

namespace {

constexpr std::int64_t kSecond = 1000, kDay = 86400 * kSecond, kSeason = kSeasonDays * kDay;
constexpr std::int64_t kRest = 1800 * kSecond;
// The epoch began on a Thursday, so its first Monday is four days later; seasons are counted from
// there.
constexpr std::int64_t kFirstMonday = 4 * kDay;
constexpr int kSeasons = 27;  // then they begin again with the first

SeasonPhase phaseOf(std::int64_t into) {
    // The rest at the end lies inside the last day, so it must be tested before the exchange.
    if (into < kRest || into >= kSeason - kRest) return SeasonPhase::Resting;
    return into < kSeason - kDay ? SeasonPhase::Fighting : SeasonPhase::Exchange;
}

void beginAnew(Player& player) {
    player.clear_season_points();
    player.clear_win_streak();
    player.clear_shop_taken();
    for (Activity& activity : *player.mutable_activities())
        if (activity.id() == kSeasonAwards) activity.clear_claimed();
}

void keepResults(World& world) {
    auto& results = *world.state().mutable_last_season();
    results.Clear();
    // The right side of the assignment is evaluated before Add, so size() still counts the earlier
    // rows and places begin at 0.
    for (const Player* player : bySeason(world)) *results.Add() = standingOf(*player, results.size());
}

// The strongest would end with so many, each after him with an eighth less. A player who comes every day can
// keep up with them.
int rivalPoints(int place, double shareOfSeason) {
    constexpr double kStrongest = 2400, kNext = 0.875;
    // Places 0, 1 and 2 end with 2400, 2100 and 1837; halfway they have 1200, 1050 and 918.
    return static_cast<int>(kStrongest * std::pow(kNext, place) * shareOfSeason);
}

void letRivalsGain(World& world, double shareOfSeason) {
    int place = 0;
    // Points are set, not added, so this can be repeated freely. Only players without an account
    // use up a place.
    for (Player* player : world.ranked([](const Player& one) { return trait(one, LEVEL); }))
        if (!player->has_account()) player->set_season_points(rivalPoints(place++, shareOfSeason));
}

constexpr int kSecondsToRise = 1800;

}  // namespace

SeasonTime seasonNow(const World& world) {
    const std::int64_t ahead = std::int64_t{world.clock.hoursAhead()} * 3600 * kSecond;
    // Shifted by the hours ahead, so that seasons turn at local midnight.
    const std::int64_t since = world.clock.milliseconds() + ahead - kFirstMonday;
    const std::int64_t into = since % kSeason;
    const int week = static_cast<int>(since / kSeason);
    // Week 30 has number 3, as 27 seasons make a round.
    return {week, week % kSeasons, into, kSeason - into, phaseOf(into)};
}

void keepSeason(World& world) {
    constexpr int kLongestWait = 4;
    const SeasonTime now = seasonNow(world);
    // Reaches 1 after six days and stays there: three days into the season give 0.5.
    const double fought = static_cast<double>(std::min(now.into, kSeason - kDay)) / (kSeason - kDay);
    WorldState& state = world.state();
    // Earlier servers kept its number.
    if (state.has_season() && state.season() == now.number) state.set_season(now.week);
    if (state.season() < now.week) {
        letRivalsGain(world, 1);
        keepResults(world);
        // Where no season was ever stored, players keep their points.
        if (state.has_season())
            for (Player& player : *state.mutable_players()) beginAnew(player);
    }
    state.set_season(lastBegun(world, state.season(), now.week, kLongestWait));
    letRivalsGain(world, fought);
}

std::vector<Player*> bySeason(World& world) {
    auto players = world.ranked([](const Player& player) { return player.season_points(); });
    // Relies on the ranking being in falling order: everything from the first player without
    // points is cut off.
    players.erase(std::find_if(players.begin(), players.end(),
                               [](const Player* player) { return player->season_points() <= 0; }),
                  players.end());
    return players;
}

RankInfo standingOf(const Player& player, int place) {
    RankInfo row;
    row.set_rank(place);
    row.set_actorid(player.role());
    row.set_name(player.name());
    row.set_level(trait(player, LEVEL));
    row.set_points(player.season_points());
    return row;
}

int seasonPlace(World& world, const Player& player) {
    const auto players = bySeason(world);
    // Compares addresses, so the player must be the world's own object and not a copy. One who is
    // not found gets the length of the list.
    return static_cast<int>(std::find(players.begin(), players.end(), &player) - players.begin());
}

int storePoints(Player& player) {
    // The arena points are copied once, at first use; from then on the two amounts are separate.
    if (!player.has_store_points()) player.set_store_points(trait(player, ARENA_POINTS));
    return player.store_points();
}

// While spirits are full the starting time moves along with the clock, so time spent at the top is
// not saved up for later.
bool liftSpirits(Session& session) {
    Player& player = *session.player;
    const int before = player.morale(), now = session.world.clock.seconds();
    const int most = session.world.price("GetArenaPointsMoraleRecoverMAX");
    const int today = session.world.state().day();
    if (player.spirits_day() != today) player.clear_spirits_risen();
    player.set_spirits_day(today);
    // Where the clock was set back they begin to rise now.
    if (before >= kMostSpirits || !player.has_spirits_since() || player.spirits_since() > now)
        player.set_spirits_since(now);
    while (player.morale() < kMostSpirits && player.spirits_risen() < most &&
           now - player.spirits_since() >= kSecondsToRise) {
        player.set_morale(player.morale() + 1);
        player.set_spirits_risen(player.spirits_risen() + 1);
        // Moves on by whole steps to keep the remainder: after 4000 seconds two have risen, and
        // 400 seconds count towards the next.
        player.set_spirits_since(player.spirits_since() + kSecondsToRise);
    }
    return player.morale() > before;
}

void tellSpirits(Session& session) {
    const Player& player = *session.player;
    const int waited = session.world.clock.seconds() - player.spirits_since();
    Morale state;
    state.set_rescode(kOk);
    state.set_morale(player.morale());
    // In milliseconds: after 400 seconds of waiting, 1400000 are left. Zero when the wait is over
    // but the day's number is used up.
    state.set_tick(std::max(0, kSecondsToRise - waited) * kSecond);
    state.set_count(player.spirits_risen());
    session.send(MessageId::Morale, state);
}

const Json::Value& seasonRow(World& world, const char* table) {
    const auto rows = static_cast<int>(world.tables.table(table).size());
    // Ids count from 1: with 10 rows, number 26 takes row 7. An empty table must not reach the
    // modulo, so id 0 is asked for.
    return world.tables.row(table, "id", rows ? seasonNow(world).number % rows + 1 : 0);
}

}  // namespace stand_in
