#pragma once
// One piece of equipment.

#include "Classes/util/property.h"
#include "engine/base/object.h"

class EquipModel : public engine::Object {
  public:
    // 1 weapon, 2 armour, 3 helmet, 4 boots.
    static constexpr int positions = 4;

    PROPERTY(int, ModelId, 0)
    PROPERTY(int, DBId, 0)
    PROPERTY(int, CardDBId, 0)  // the general who wears it; 0: in the bag
    PROPERTY(int, Position, 0)
    PROPERTY(int, HP, 0)
    PROPERTY(int, Dmg, 0)

    int getTotalHP() const { return getHP(); }
    int getTotalDmg() const { return getDmg(); }
};
