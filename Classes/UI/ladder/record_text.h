#pragma once
// How the ladder words times and fights.

#include <string>

class PVPRecord;

// Ranks count from 0, places from 1.
int placeOf(int rank);
// By the clock on the last day, before that by the day.
std::string timeToReward(int seconds);
// Who challenged whom, and how it ended for that player. With markup.
std::string recordText(const PVPRecord& record, int role);
