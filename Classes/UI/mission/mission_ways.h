#pragma once
// Where a mission is done. The list leads straight to its stage and says nothing of closed features; the
// page of the day opens the map, and tells what a closed feature takes.

enum class MissionPage { list, today };

void goToMission(int mission, MissionPage from);
// Whether the list has a way to it now.
bool leadsFromList(int mission);
