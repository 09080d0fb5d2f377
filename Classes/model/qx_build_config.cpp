/*
 * Answers what a building of a battle is worth, by its type. Name, supply and income come from the
 * table row of that type, while strength, offset and radius come from a fixed array here. An
 * unknown type gets harmless fixed values.
 */
#include "Classes/model/qx_build_config.h"

#include "Classes/config/json_config.h"

namespace {

struct Building {
    double strength;  // times the computer's hit points; 0: cannot be fought for
    int offsetY, collideRadius;
};
constexpr Building unknown = {0, 0, 10};
// The index is the BuildType, so the order must not change. Types 0, 5, 6 and 7 have no entry of
// their own.
constexpr Building buildings[] = {unknown, {4, 50, 48}, {2.5, 35, 40}, {2.5, 30, 35}, {0, 15, 10}, unknown,
                                  unknown, unknown,     {0, 25, 10},   {0, 20, 10},   {4, 50, 48}};

const Building& buildingOf(int type) {
    return type > 0 && type < static_cast<int>(std::size(buildings)) ? buildings[type] : unknown;
}

const Json::Value& buildingRow(int type) {
    // Types count from 1 and rows from 0: type 4 reads row 3.
    return tableRow(JsonConfig::instance()->readJsonConfig("battle_build", true), type - 1);
}

}  // namespace

std::string QXBuildConfig::getName(int type) { return cellText(buildingRow(type), "name"); }
int QXBuildConfig::getCapacity(int type) { return cellNumber(buildingRow(type), "supply"); }

int QXBuildConfig::getMana(int type, PVEMode mode) {
    return cellNumber(buildingRow(type), mode == PVE_MODE_RTPK ? "pvp_mana_recovery" : "mana_recovery");
}

int QXBuildConfig::getFood(int type, PVEMode mode) {
    return cellNumber(buildingRow(type), mode == PVE_MODE_RTPK ? "pvp_food_recovery" : "food_recovery");
}

int QXBuildConfig::getHP(int type, int soldierHp) {
    constexpr int neverFoughtFor = 10;
    const double strength = buildingOf(type).strength;
    // Also catches unknown types, whose strength is 0.
    if (strength == 0) return neverFoughtFor;
    // Fractions are cut off: type 2 against 101 hit points gives 2.5 * 101 = 252.5, so 252.
    return static_cast<int>(soldierHp * strength);
}

int QXBuildConfig::getOffsetY(int type) { return buildingOf(type).offsetY; }
int QXBuildConfig::getCollideRadius(int type) { return buildingOf(type).collideRadius; }
