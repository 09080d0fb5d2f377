#pragma once
// What the hub tells the player, worked out from what it knows: amounts, countdowns, and what waits for him.

#include <cstdint>
#include <string>

// Short for large amounts: "12W", "3Y45W". Nothing for 0.
std::string coinText(int coins);
// "1h 5min 0s", from the first that is not 0.
std::string durationText(int seconds);

// Midnights of the device between two server times. As the servers do, it leaves out what its zone is ahead
// beyond whole hours.
int daysBetween(int64_t from, int64_t to);
// On the first three days a player has rewards for staying: 1 to 3, or 0. Both times are server times.
int rewardDay(int registered, int now);
// The first of that day's rewards that is not claimed, 1 to 6, or 0.
int nextOnlineReward(int day, int claimed);

// Whether the gift for this half of the servers' day is still there.
bool isHalfDayGiftDue(int claimed);
// Whether the player has reached a level whose gift he has not claimed.
bool isLevelGiftDue(int claimed, int level);
