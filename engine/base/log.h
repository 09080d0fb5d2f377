#pragma once
// The log: standard error on the desktop. Tests can read the last lines back.

#include <deque>
#include <string>

namespace engine {

void log(const std::string& line);
// printf-style, for the program's own formats only: never for texts from tables or the network.
[[gnu::format(printf, 1, 2)]] void logf(const char* format, ...);

// The newest lines, oldest first; at most 500 are kept.
const std::deque<std::string>& recentLog();
void clearRecentLog();

}  // namespace engine
