// What comes by itself with the time, whoever is there: new days and weeks, ends of seasons and raids, and
// the rewards that were promised for them.
#pragma once

#include <algorithm>

#include "server/session.h"

namespace stand_in {

// Does all that has fallen due since the last time, also for those who are away.
void keepCalendar(Town& town);

// The newest day or season that has begun. Where the clock is set back it doesn't begin again, but nobody
// waits for more than `most` of them. For a day a clock may yet turn out to have been wrong for a moment.
inline int lastBegun(World& world, int before, int now, int most) {
    const bool mayBeWrong = world.clock.seconds() - world.state().clock_back_at() < Clock::kDay;
    return mayBeWrong ? std::max(before, now) : std::clamp(before, now, now + most);
}

// Each theme's part in it.
void renewStages(World& world, Player& player);
void renewDailyMissions(World& world, Player& player);
void tellDailyMissions(Session& session);
void signInForToday(Session& session);
void rewardLadderPlace(Town& town, Player& player, int days);
void keepRaid(Town& town);
void keepDuels(Town& town);
void keepGuilds(Town& town);
void renewGuilds(World& world, bool isNewWeek);
void keepBanquets(Town& town);
void raidGuilds(World& world);

}  // namespace stand_in
