#pragma once
// The way back to where a battle was begun from.

#include <string>

void leaveBattle();
// Once the player has read that.
void leaveBattle(const std::string& message);
