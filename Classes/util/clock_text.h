#pragma once
// Countdowns within the hour.

#include "Classes/util/text.h"

// "05:07".
inline std::string clockText(int seconds) {
    return twoDigits(seconds / 60 % 60) + ':' + twoDigits(seconds % 60);
}
