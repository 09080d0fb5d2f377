#pragma once
// The guild's guards: what the servers know of one, and of his generals.

// The answer is ViewNPCContainerRes.
void askForGuard(int guard, bool withCards);
