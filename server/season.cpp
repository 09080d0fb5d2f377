#include "server/season.h"

#include <algorithm>

#include "server/answers/answers.h"

namespace stand_in {

namespace {

constexpr std::int64_t kSecond = 1000, kDay = 86400 * kSecond, kSeason = kSeasonDays * kDay;
constexpr std::int64_t kRest = 1800 * kSecond;
constexpr std::int64_t kFirstMonday = 4 * kDay;
constexpr int kSeasons = 27;  // then they begin again with the first

SeasonPhase phaseOf(std::int64_t into) {
    if (into < kRest || into >= kSeason - kRest) return SeasonPhase::Resting;
    return into < kSeason - kDay ? SeasonPhase::Fighting : SeasonPhase::Exchange;
}

void beginAnew(Player& player) {
    player.clear_season_points();
    player.clear_win_streak();
    player.clear_shop_taken();
    // The others begin with a few, so that there is somebody to overtake.
    if (!player.has_account()) player.set_season_points(trait(player, LEVEL) / 2);
    for (Activity& activity : *player.mutable_activities())
        if (activity.id() == kSeasonAwards) activity.clear_claimed();
}

constexpr int kSecondsToRise = 1800;

}  // namespace

SeasonTime seasonNow(World& world) {
    const std::int64_t since = world.clock.milliseconds() - kFirstMonday;
    const std::int64_t into = since % kSeason;
    const SeasonTime now = {static_cast<int>(since / kSeason % kSeasons), into, kSeason - into,
                            phaseOf(into)};
    if (world.state().has_season() && world.state().season() != now.number)
        for (Player& player : *world.state().mutable_players()) beginAnew(player);
    world.state().set_season(now.number);
    return now;
}

std::vector<Player*> bySeason(World& world) {
    auto players = world.ranked([](const Player& player) { return player.season_points(); });
    players.erase(std::find_if(players.begin(), players.end(),
                               [](const Player* player) { return player->season_points() <= 0; }),
                  players.end());
    return players;
}

int seasonPlace(World& world, const Player& player) {
    const auto players = bySeason(world);
    return static_cast<int>(std::find(players.begin(), players.end(), &player) - players.begin());
}

int storePoints(Player& player) {
    if (!player.has_store_points()) player.set_store_points(trait(player, ARENA_POINTS));
    return player.store_points();
}

bool liftSpirits(Session& session) {
    constexpr int kDaySeconds = 86400;
    Player& player = *session.player;
    const int before = player.morale(), now = session.world.clock.seconds();
    const int most = session.world.price("GetArenaPointsMoraleRecoverMAX");
    if (player.spirits_day() != now / kDaySeconds) player.clear_spirits_risen();
    player.set_spirits_day(now / kDaySeconds);
    if (before >= kMostSpirits || !player.has_spirits_since()) player.set_spirits_since(now);
    while (player.morale() < kMostSpirits && player.spirits_risen() < most &&
           now - player.spirits_since() >= kSecondsToRise) {
        player.set_morale(player.morale() + 1);
        player.set_spirits_risen(player.spirits_risen() + 1);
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
    state.set_tick(std::max(0, kSecondsToRise - waited) * kSecond);
    state.set_count(player.spirits_risen());
    session.send(MessageId::Morale, state);
}

const Json::Value& seasonRow(World& world, const char* table) {
    const auto rows = static_cast<int>(world.tables.table(table).size());
    return world.tables.row(table, "id", rows ? seasonNow(world).number % rows + 1 : 0);
}

}  // namespace stand_in
