#pragma once

// Tell the analytics who plays where: the role, or the role and its level.
void raiseRoleIdentity();
void raisePlayerIdentity();
// The same of a player who comes back. Nothing before a role has entered the game.
void raiseReturningPlayer();
