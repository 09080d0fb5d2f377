#include "Classes/UI/lineup/troop_limits.h"

#include "Classes/model/feature.h"
#include "Classes/model/soldier_model.h"

bool areTroopsOpen(int soldierType) {
    return soldierType == SOLDIER_SIEGE     ? isOpen(Feature::siegeEngines)
           : soldierType == SOLDIER_SPECIAL ? isOpen(Feature::specialTroops)
                                            : true;
}

bool areSecondTroopsOpen() { return isOpen(Feature::troopRanks); }

int generalsInColumn() { return !isOpen(Feature::secondRow) ? 1 : !isOpen(Feature::thirdRow) ? 2 : 3; }
