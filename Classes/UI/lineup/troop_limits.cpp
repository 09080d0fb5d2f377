/*
 * Answers what is open by asking isOpen for a Feature at each call; nothing is remembered here.
 */
#include "Classes/UI/lineup/troop_limits.h"

#include "Classes/model/soldier_model.h"

Feature featureOfTroops(int soldierType) {
    return soldierType == SOLDIER_SIEGE     ? Feature::siegeEngines
           : soldierType == SOLDIER_SPECIAL ? Feature::specialTroops
                                            : Feature::none;
}

bool areTroopsOpen(int soldierType) { return isOpen(featureOfTroops(soldierType)); }

bool areSecondTroopsOpen() { return isOpen(Feature::troopRanks); }

// A closed second row gives 1 whatever the third says; 3 needs both open.
int generalsInColumn() { return !isOpen(Feature::secondRow) ? 1 : !isOpen(Feature::thirdRow) ? 2 : 3; }
