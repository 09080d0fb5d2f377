// The one-byte mask over stored tables and battle maps. Applying it twice gives back the text.
#pragma once

#include <cstdint>
#include <string>

inline std::string scramble(std::string bytes, uint8_t mask) {
    for (char& byte : bytes) byte = static_cast<char>(byte ^ mask);
    return bytes;
}
