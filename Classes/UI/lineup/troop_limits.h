#pragma once
// What of the line-up is open to the player yet.

#include "Classes/model/feature.h"

// Columns, and the first soldiers in them.
Feature featureOfTroops(int soldierType);
bool areTroopsOpen(int soldierType);
// Another kind of soldiers for each column.
bool areSecondTroopsOpen();
int generalsInColumn();
