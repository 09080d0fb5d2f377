#pragma once
// The order in which the game's services come into being and go.

void QXGameInit();
// Deletes what exists; the scenes are gone by then.
void QXGameExit();
