#include "Classes/battle/control/prizes.h"

#include "Classes/UI/icons/qx_model_icon.h"
#include "Classes/model/card_model.h"
#include "Classes/model/chip_model.h"
#include "Classes/model/equip_model.h"
#include "Classes/model/item_model.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/stone_model.h"
#include "Classes/proto/ActorCommonPart.pb.h"

namespace {

constexpr int noContainer = -1;

template <class Model>
int idOf(const Model* owned) {
    return owned ? owned->getModelId() : 0;
}

}  // namespace

int modelOfPrize(const PrizeGoodsInfo& prize, bool isOwned) {
    const ModelMgr& owned = *ModelMgr::instance();
    const int id = prize.ngoodsid();
    if (!isOwned) return id;
    switch (prize.ncontainertype()) {
        case CONTAINER_CARD:
            return idOf(owned.getCardModelByDBID(id));
        case CONTAINER_EQUIP:
            return idOf(owned.getEquipModelByEquipDBID(id));
        case CONTAINER_ITEM:
            return idOf(owned.getItemModelByDBID(id));
        case CONTAINER_GEM:
            return idOf(owned.getStoneModelByDBID(id));
        case CONTAINER_CHIP:
            return idOf(owned.getChipModelByDBID(id));
        case noContainer:
            return id;
        default:
            return 0;
    }
}

bool isCard(const PrizeGoodsInfo& prize, bool isOwned) {
    return (isOwned ? prize.ncontainertype() : ModelMgr::getContainerType(prize.ngoodsid())) ==
           CONTAINER_CARD;
}

QXTouchAbleSprite* prizeIcon(const PrizeGoodsInfo& prize, bool isOwned) {
    const int model = modelOfPrize(prize, isOwned), count = prize.ngoodscount();
    return model == 0 ? nullptr : QXModelIcon::getModelIcon(model, count > 1 ? count : 0);
}
