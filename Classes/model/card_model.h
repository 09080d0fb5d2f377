#pragma once
// One general of a player.

#include "Classes/util/property.h"
#include "engine/base/object.h"

class CardModel : public engine::Object {
  public:
    enum FightFlag { free, lineUp, assistant };

    PROPERTY(int, ModelId, 0)
    PROPERTY(int, DBId, 0)
    PROPERTY(int, CardLevel, 1)
    PROPERTY(int, StarLevel, 0)
    PROPERTY(int, ReBirthCount, 0)
    PROPERTY(int, MaxHP, 0)
    PROPERTY(int, Dmg, 0)
    PROPERTY(FightFlag, FightFlag, free)

    int getPowerNum() const { return getMaxHP() / 14 + getDmg() / 2; }
};
