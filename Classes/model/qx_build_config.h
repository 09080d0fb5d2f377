#pragma once
// What the buildings of a battle are: partly a row of "battle_build", partly fixed.

#include <string>

#include "Classes/model/pve_mode.h"

enum BuildType {
    BUILD_KEY_CITY_1 = 1,
    BUILD_KEY_CITY_2 = 2,
    BUILD_KEY_CITY_3 = 3,
    BUILD_EMPTY_LAND = 4,
    BUILD_CAMP = 8,
    BUILD_WELL = 9,
    BUILD_KEY_CITY_4 = 10,
};

class QXBuildConfig {
  public:
    static std::string getName(int type);
    static int getCapacity(int type);
    // Each second.
    static int getMana(int type, PVEMode mode);
    static int getFood(int type, PVEMode mode);
    // In a battle where a soldier of the enemy has so many.
    static int getHP(int type, int soldierHp);
    static int getOffsetY(int type);
    static int getCollideRadius(int type);
};
