#pragma once
// What of the line-up is open to the player yet.

// Columns, and the first soldiers in them.
bool areTroopsOpen(int soldierType);
// Another kind of soldiers for each column.
bool areSecondTroopsOpen();
int generalsInColumn();
