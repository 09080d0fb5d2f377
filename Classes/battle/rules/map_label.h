#pragma once
// A named point of the map, where the stage's script places something.

#include "Classes/battle/rules/vectors.h"

enum MapLabelType { LABEL_MONSTER = 5, LABEL_CHEST = 6, LABEL_SUMMON = 7 };

struct MapLabel {
    int type, id;
    Vec2 position;
};
