/*
 * Brings the world up to date with the clock whenever keepCalendar is called. Seasons, duels,
 * raids, guilds and banquets are looked after each time, then the stored day is compared with the
 * one that lastBegun allows. Only a later day leads to beginDay, which rewards and renews all
 * stored players, also those away, then the guilds, and at last tells the players at the gate.
 * Several missed days are renewed as one.
 */
#include "server/calendar.h"

#include <algorithm>

#include "server/answers/answers.h"
#include "server/post.h"
#include "server/season.h"

namespace stand_in {

namespace {

// What each day gives anew.
constexpr struct {
    Trait what;
    int amount;
} kDaily[] = {{FRIENDS_TODAY, 0},
              {PLUNDERS_LEFT, kRaidsADay},
              {BOUGHT_TODAY, 0},
              {ACTIVE_POINTS, 0},
              {ACTIVE_BONUSES, 0}};

void renew(World& world, Player& player) {
    for (const auto& [what, amount] : kDaily) setTrait(player, what, amount);
    player.clear_resets();
    player.clear_spars();
    player.clear_challenges();
    player.clear_challenges_bought();
    player.clear_duels();
    player.clear_store_refreshes();
    for (Dungeon& dungeon : *player.mutable_dungeons()) {
        dungeon.clear_left();
        dungeon.clear_resets();
    }
    renewStages(world, player);
    renewDailyMissions(world, player);
    clearOut(world, player);
}

// Whoever plays over midnight has come to play on the new day as well.
void tellNewDay(Session& session) {
    // renew has already stored these amounts; here they go through the session of a player who is
    // in the game.
    for (const auto& [what, amount] : kDaily) session.set(what, amount);
    session.set(ARENA_ROUND, seasonNow(session.world).number);
    tellDailyMissions(session);
    signInForToday(session);
    session.send(MessageId::HeroInstanceResetAck, HeroInstanceResetAck());
}

// Days count from 1970, whose first Monday was day 4: day 3 is in week 0, days 4 to 10 in week 1.
// Adding 7 keeps the first days from going below 0.
int weekOf(int day) {
    constexpr int kFirstMonday = 4;
    return (day + 7 - kFirstMonday) / 7;
}

constexpr int kMostAtOnce = 30;

void beginDay(Town& town, int before, int today) {
    World& world = town.world;
    for (Player& player : *world.state().mutable_players()) {
        rewardLadderPlace(town, player, std::min(today - before, kMostAtOnce));
        renew(world, player);
    }
    *world.state().mutable_last_ladder() = world.state().ladder();
    renewGuilds(world, weekOf(before) < weekOf(today));
    raidGuilds(world);
    // From here on beganBeforeToday counts all ids given so far as older fights.
    world.lastIdBeforeToday = world.state().last_id();
    for (Session* session : town.sessions)
        if (session->kind == ServerKind::Gate && session->player) tellNewDay(*session);
}

// Keeps the earliest moment seen since the clock fell behind the stored day. lastBegun holds on to
// that day until 24 hours after it, then lets it lie at most 30 days ahead.
void noteClockSetBack(World& world) {
    WorldState& state = world.state();
    const int now = world.clock.seconds();
    if (world.clock.today() >= state.day())
        state.clear_clock_back_at();
    else if (!state.has_clock_back_at() || now < state.clock_back_at())
        state.set_clock_back_at(now);
}

}  // namespace

void keepCalendar(Town& town) {
    World& world = town.world;
    noteClockSetBack(world);
    keepSeason(world);
    keepDuels(town);
    keepRaid(town);
    keepGuilds(town);
    keepBanquets(town);
    WorldState& state = world.state();
    if (!state.has_day()) world.datePast();
    const int before = state.day(), today = lastBegun(world, before, world.clock.today(), kMostAtOnce);
    // Must be worked out before set_day, which makes has_day true: a world without a day only gets
    // its date and begins none.
    const bool begins = state.has_day() && before < today;
    state.set_day(today);
    if (begins) beginDay(town, before, today);
}

}  // namespace stand_in
