/*
 * Turns a prize message into a model number, a card test or an icon, the icon being built on the
 * model number.
 */
#include "Classes/battle/control/prizes.h"

#include "Classes/UI/icons/qx_model_icon.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/owned_goods.h"
#include "Classes/proto/ActorCommonPart.pb.h"

namespace {

constexpr int noContainer = -1;

}  // namespace

int modelOfPrize(const PrizeGoodsInfo& prize, bool isOwned) {
    // Even an owned prize counts as a plain model when its container is -1, as there is then
    // nowhere to look it up.
    const int id = prize.ngoodsid(), container = prize.ncontainertype();
    return !isOwned || container == noContainer ? id
                                                : modelOfOwned(static_cast<ContainerType>(container), id);
}

bool isCard(const PrizeGoodsInfo& prize, bool isOwned) {
    return (isOwned ? prize.ncontainertype() : ModelMgr::getContainerType(prize.ngoodsid())) ==
           CONTAINER_CARD;
}

QXTouchAbleSprite* prizeIcon(const PrizeGoodsInfo& prize, bool isOwned) {
    const int model = modelOfPrize(prize, isOwned), count = prize.ngoodscount();
    // A count is passed on only above 1: three pieces give 3, a single one gives 0.
    return model == 0 ? nullptr : QXModelIcon::getModelIcon(model, count > 1 ? count : 0);
}
