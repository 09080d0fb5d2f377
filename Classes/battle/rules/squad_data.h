#pragma once
// What a squad will be like before there is one: the side's numbers for those troops and their general.

#include "Classes/model/qx_soldier_data_config.h"

struct SquadData {
    // The general may be null.
    SquadData(const QXPlayer& side, int troops, CardModel* general);

    OWNER owner;
    int type;  // a SOLDIER_TYPE
    engine::Ref<CardModel> card;
    bool recorded = true;  // in the battle's report
    int units;
    bool hasMorale;
    int morale, damage, hp, range, moveSpeed, collideRadius, sight;
    float attackInterval, meleePenalty;
    int capacity;
    float attackFactor = 1, hpFactor = 1;
};
