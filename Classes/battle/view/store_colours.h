#pragma once
// What the player has to spend is told by colour all over the battle.

#include "engine/base/geometry.h"

inline constexpr engine::Colour foodColour = {255, 233, 62}, manaColour = {125, 230, 252},
                                troopsColour = {103, 221, 81};
