#pragma once
// The season of the points arena: what its screen knows of it and shares with the pages that lie over it, how
// long its parts last, and what it gives.
//   season.cpp: the calendar; season_awards.cpp: the tables of what can be won.

#include <cstdint>
#include <string>
#include <vector>

#include "Classes/UI/effects/gains.h"

// Fights go on until a day before the end. Then rewards are fetched, until the arena closes for a while.
enum class SeasonPhase { unknown, fights, exchange, closing };

struct SeasonClock {
    SeasonPhase phase = SeasonPhase::unknown;
    int64_t left = 0;  // seconds, until the next phase

    // By the seconds to the season's end. Unknown when that has passed.
    static SeasonClock at(int64_t untilEnd);
    // With markup; empty while the phase is unknown.
    std::string text() const;
};

struct Season {
    SeasonClock clock;
    int place = 0;                  // among all players, from 1; 0: none
    int points = 0;                 // won in this season
    int storePoints = 0;            // to spend
    int nextAward = 0;              // how many points it takes; below 0: there is none
    int leastWin = 0, mostWin = 0;  // points for beating one of the opponents
    int claimed = 0;                // rewards, a bit each
    bool toldClaimed = false;

    bool isClaimed(int award) const {
        return award < 32 && (static_cast<unsigned>(claimed) >> award & 1) != 0;
    }
};

// Ranks count from 0, places from 1. Below 0 a player has none.
int placeAt(int rank);

// Rewards have a number each: from 1 on those for points, from 21 on those for the best players.
inline constexpr int mostPointsAwards = 20;

struct PointsAward {
    int points, storePoints;  // both are needed
    Gains gains;
    bool isReached(const Season& season) const {
        return season.points >= points && season.storePoints >= storePoints;
    }
};
std::vector<PointsAward> pointsAwards();

// What the season gives whoever ends it on that place; nothing beyond the last one with a reward.
Gains rankPrizes(int place);
// The general whose parts the best players win; 0 when there is none.
int prizeGeneral();
