#pragma once
// What the game does when a reply was no success, and the ways out when the session is lost.

// Shows the code's text and does what belongs to it; nothing while a battle runs.
void errorCodeProc(int code);

// Drops the gate connection and shows the list of servers.
void gotoServerDownLayer();

// Into the main hub.
void startGameMenu();
