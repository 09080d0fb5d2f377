#pragma once
// The pieces that nobody wears, on three pages. Each stays in its place until it leaves the bag.

#include "Classes/UI/components/bag_pages.h"
#include "Classes/UI/icons/goods_icons.h"

// One that its owner hears of.
EquipItem* createEquipIcon(EquipModel* piece, QXUIEventDelegate* owner);
// By damage, and by hit points when that is equal. Null is an empty place.
bool isBetter(const EquipModel* piece, const EquipModel* than);

class EquipBag : public BagPages {
  public:
    static EquipBag* create(QXUIEventDelegate* owner) { return engine::make<EquipBag>(owner); }
    using BagPages::init;
    bool init(QXUIEventDelegate* owner);

    EquipItem* at(int place) const { return static_cast<EquipItem*>(iconAt(place)); }
    using BagPages::placeOf;
    int placeOf(int pieceId) const;
    void put(EquipModel* piece, int place) { BagPages::put(createEquipIcon(piece, owner_), place); }

  private:
    QXUIEventDelegate* owner_ = nullptr;
};
