#pragma once
// Where the player goes when a battle is over.

// To the screen that the battle was chosen on, or to the hub where there is none.
void leaveFinishedBattle();
