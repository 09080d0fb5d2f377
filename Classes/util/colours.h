#pragma once
// The game's colours by rank: of cards and equipment, and of gems.

#include "engine/base/geometry.h"

enum QX_COLOR_ENUM {
    QX_COLOR_RED,
    QX_COLOR_GREEN,
    QX_COLOR_BLUE,
    QX_COLOR_GOLD,
    QX_COLOR_PURPLE,
    QX_COLOR_GREY,
    QX_COLOR_ORANGE
};

// Black and blue for a rank that does not exist.
engine::Colour qxColor(int rank);
engine::Colour getGemColor(int rank);
