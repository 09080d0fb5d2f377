#pragma once
// A stack of equal items.

#include "Classes/util/property.h"
#include "engine/base/object.h"

class ItemModel : public engine::Object {
  public:
    PROPERTY(int, Count, 0)
    PROPERTY(int, ModelId, 0)
    PROPERTY(int, DBId, 0)
    PROPERTY(int, EquipPiece, 0)  // above 0: a part for composing equipment
};
