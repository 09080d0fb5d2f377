/*
 * Makes icons for pieces of equipment, ranks pieces, and finds a piece's place on the bag's pages
 * by its id.
 */
#include "Classes/UI/equip/equip_bag.h"

#include <tuple>

#include "Classes/model/equip_model.h"

namespace {

constexpr BagPages::Layout layout{
    3, 7, 2, {600, 200}, {82, 62}, {45, 148}, {85, -85}, {300, 4}, {{46, 168}, {720, 168}}};

}  // namespace

EquipItem* createEquipIcon(EquipModel* piece, QXUIEventDelegate* owner) {
    EquipItem* icon = EquipItem::create([](QXTouchAbleSprite*) {});
    icon->setEquipModel(piece, 0);
    icon->showLevelAlone();
    icon->setUIDelegate(owner);
    return icon;
}

// Damage decides first: 50 with 10 hit points beats 49 with 900. Equal pieces are not better, so
// neither replaces the other, and a piece without damage or hit points does not beat an empty
// place.
bool isBetter(const EquipModel* piece, const EquipModel* than) {
    const auto strength = [](const EquipModel* model) {
        return model ? std::make_tuple(model->getTotalDmg(), model->getTotalHP()) : std::make_tuple(0, 0);
    };
    return strength(piece) > strength(than);
}

bool EquipBag::init(QXUIEventDelegate* owner) {
    owner_ = owner;
    return BagPages::init(layout);
}

int EquipBag::placeOf(int pieceId) const {
    return firstWhere([pieceId](const TouchIcon* icon) {
        return icon && static_cast<const EquipItem*>(icon)->getEquipModel()->getDBId() == pieceId;
    });
}
