#pragma once
// A check of our own that failed: the player is told, the log too, and the game goes on.

#define REPORT_FAULT(what) reportFault(what, __func__, __LINE__)

void reportFault(const char* what, const char* function, int line);
