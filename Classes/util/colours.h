#pragma once
// The game's colours by rank: of cards and equipment, and of gems.

#include "engine/base/geometry.h"

enum QX_COLOR_ENUM : int {
    QX_COLOR_RED,
    QX_COLOR_GREEN,
    QX_COLOR_BLUE,
    QX_COLOR_GOLD,
    QX_COLOR_PURPLE,
    QX_COLOR_GREY,
    QX_COLOR_ORANGE
};

engine::Colour qxColor(int colour);
engine::Colour getGemColor(int type);
