#pragma once
// What the screens of souls share.

#include <string>

inline constexpr unsigned soulsGroup = 5;
inline constexpr int universalSoul = 3052;
// Of the group above.
std::string soulPicture(const char* name);
