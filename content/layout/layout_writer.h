#pragma once
// Turns the readable source of a layout into the binary file that the game loads; see
// engine/layout/FORMAT.md for both.

#include <cstdint>
#include <string>
#include <vector>

// Throws std::runtime_error with line and reason when the source is wrong.
std::vector<uint8_t> writeLayout(const std::string& xml);
