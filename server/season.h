// The calendar of the points arena. Each season lasts a week: fights for six days, then a day on which
// rewards are fetched and points are spent. The arena rests for half an hour at both ends.
#pragma once

#include "server/session.h"

namespace stand_in {

inline constexpr int kSeasonDays = 7, kSeasonAwards = 120;  // the activity that gives the rewards

enum class SeasonPhase { Resting, Fighting, Exchange };

struct SeasonTime {
    int week;                 // of all time
    int number;               // from 0
    std::int64_t into, left;  // milliseconds
    SeasonPhase phase;
};

SeasonTime seasonNow(const World& world);
// Ends the last season for everybody, if that has not been done, and lets those gain whom nobody plays.
void keepSeason(World& world);

// Everybody who has points, the highest first.
std::vector<Player*> bySeason(World& world);
RankInfo standingOf(const Player& player, int place);
// From 0; behind everybody without points.
int seasonPlace(World& world, const Player& player);

// To spend; what was won before is there, too.
int storePoints(Player& player);

// Spirits rise by themselves, some times a day. True when they have risen since the last time.
inline constexpr int kMostSpirits = 5;
bool liftSpirits(Session& session);
void tellSpirits(Session& session);

// The row of a season in a table that goes round.
const Json::Value& seasonRow(World& world, const char* table);

}  // namespace stand_in
