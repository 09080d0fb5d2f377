#pragma once
// What a card of another player or of a guild's guard brings along.

#include <vector>

#include "Classes/model/card_group_skill.h"
#include "Classes/proto/Pvp.pb.h"

struct QXCardExtendData {
    std::vector<GeneralEquip> equips;
    int assistDmgRate = 0, assistHPRate = 0;  // thousandths
    CardGroupSkills groupSkills;              // active in his line-up
};
