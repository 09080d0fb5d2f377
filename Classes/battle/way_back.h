#pragma once
// Where the player goes when a battle is over.

#include <functional>
#include <string>

// To the screen that the battle was chosen on, or to the hub where there is none.
void leaveFinishedBattle();
// Once he has read that.
void tellAndLeaveBattle(const std::string& message, std::function<void()> afterwards = {});
