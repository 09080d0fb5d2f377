#pragma once
// Rules and wordings of the duels, as "client_config" and the calendar have them.

#include <string>

constexpr int duelRules = 20;  // their row

// "2025/1/1 ~ 1/31"; the second year only where it is another one. As the device's calendar has it.
std::string seasonText(int start, int end);
