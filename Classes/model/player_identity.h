#pragma once

// Tells the analytics who plays where. Nothing before a role has entered the game.
void raisePlayerIdentity();
