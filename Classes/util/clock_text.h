/*
 * Formats a number of seconds as two-digit fields joined by colons.
 */
#pragma once
// Countdowns.

#include "Classes/util/text.h"

// Within the hour: "05:07".
inline std::string clockText(int seconds) {
    // Whole hours drop out here: 3905 seconds give "05:05", and longClockText() puts the "01:" in
    // front.
    return twoDigits(seconds / 60 % 60) + ':' + twoDigits(seconds % 60);
}

// "13:05:07".
inline std::string longClockText(int seconds) { return twoDigits(seconds / 3600) + ':' + clockText(seconds); }
