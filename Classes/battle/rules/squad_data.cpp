#include "Classes/battle/rules/squad_data.h"

#include "Classes/model/game_global.h"

using Config = QXSoldierDataConfig;

SquadData::SquadData(OWNER side, int troops, CardModel* general)
    : owner(side),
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
    if (side == OWNER_ALLY) return;
    const QXPlayer& player = GameGlobal::instance()->players[side];
    attackFactor = player.getAtkBuff();
    hpFactor = player.getHPBuff();
}
