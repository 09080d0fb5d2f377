/*
 * Looks up what a squad starts with, for one side, one troop type and perhaps a general. The
 * initializer list asks the soldier config for each number once; the body then adds the side's
 * buff factors.
 */
#include "Classes/battle/rules/squad_data.h"

using Config = QXSoldierDataConfig;

SquadData::SquadData(const QXPlayer& side, int troops, CardModel* general)
    : owner(side.getOwner()),
      type(troops),
      card(general),
      units(Config::getUnitsNum(troops, side)),
      hasMorale(Config::isMoraleEffect(troops, side)),
      morale(Config::getMorale(troops, side)),
      damage(static_cast<int>(Config::getDMG(troops, side, general))),
      hp(static_cast<int>(Config::getHP(troops, side, general))),
      range(Config::getRange(troops, side)),
      moveSpeed(static_cast<int>(Config::getMovSpd(troops, side, general))),
      collideRadius(Config::getCollideRadius(troops)),
      sight(Config::getSight(troops, side)),
      attackInterval(Config::getAtkSpd(troops, side, general)),
      meleePenalty(Config::getMeleePenalty(troops, side)),
      capacity(Config::getCapacity(troops, side)) {
    // For the ally both factors keep their default of 1.
    if (owner == OWNER_ALLY) return;
    attackFactor = side.getAtkBuff();
    hpFactor = side.getHPBuff();
}
