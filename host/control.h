#pragma once
// Speaks to the servers of local play.

#include <string>

// Sends one line and gives the answer. Throws std::runtime_error when nobody listens.
std::string tellServers(const std::string& words);
