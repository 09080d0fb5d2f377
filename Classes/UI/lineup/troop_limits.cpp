#include "Classes/UI/lineup/troop_limits.h"

#include "Classes/model/limit_model.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/soldier_model.h"

namespace {

enum Feature { siegeEngines = 2, specialTroops = 7, troopRanks = 10, secondRow = 16, thirdRow = 17 };

bool isOpen(Feature feature) { return ModelMgr::instance()->getLimitModelMgr()->checkLimit(feature); }

}  // namespace

bool areTroopsOpen(int soldierType) {
    return soldierType == SOLDIER_SIEGE     ? isOpen(siegeEngines)
           : soldierType == SOLDIER_SPECIAL ? isOpen(specialTroops)
                                            : true;
}

bool areSecondTroopsOpen() { return isOpen(troopRanks); }

int generalsInColumn() { return !isOpen(secondRow) ? 1 : !isOpen(thirdRow) ? 2 : 3; }
