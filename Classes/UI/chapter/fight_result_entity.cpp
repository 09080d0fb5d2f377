#include "Classes/UI/chapter/fight_result_entity.h"

#include "Classes/UI/components/qx_touch_able_sprite.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/icons/qx_model_icon.h"
#include "Classes/model/card_model.h"
#include "Classes/model/chip_model.h"
#include "Classes/model/equip_model.h"
#include "Classes/model/item_model.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/stone_model.h"
#include "Classes/proto/ActorCommonPart.pb.h"

namespace {

constexpr int iconsInRow = 4;
constexpr float titleHeight = 38, rowWidth = 500;
constexpr engine::Size iconRoom{122, 112};
constexpr float iconScale = 1.2f;  // its name is to be read in passing

// 0: the player has it no more.
int modelOf(const PrizeGoodsInfo& prize) {
    const ModelMgr& models = *ModelMgr::instance();
    const auto idOf = [](const GoodsModel* goods) { return goods ? goods->getModelId() : 0; };
    const int id = prize.ngoodsid();
    switch (prize.ncontainertype()) {
        case CONTAINER_CARD: {
            const CardModel* card = models.getCardModelByDBID(id);
            return card ? card->getModelId() : 0;
        }
        case CONTAINER_EQUIP:
            return idOf(models.getEquipModelByEquipDBID(id));
        case CONTAINER_ITEM:
            return idOf(models.getItemModelByDBID(id));
        case CONTAINER_GEM:
            return idOf(models.getStoneModelByDBID(id));
        case CONTAINER_CHIP:
            return idOf(models.getChipModelByDBID(id));
    }
    return 0;
}

}  // namespace

bool FightResultEntity::init(const std::string& title, const AutoPassInstanceAck& answer) {
    constexpr engine::Colour golden{255, 214, 120};
    addText(this, title, {0, -titleHeight / 2}, {24, golden})->setAnchor({0, 0.5f});
    addIcon(QXModelIcon::getXXIcon(1, answer.nprizemoney(), true));
    addIcon(QXModelIcon::getXXIcon(3, answer.nprizeexp(), true));
    for (const PrizeGoodsInfo& prize : answer.arrprizegoods())
        if (const int model = modelOf(prize))
            addIcon(QXModelIcon::getModelIcon(model, prize.ngoodscount(), true));
    const int rows = (icons_ + iconsInRow - 1) / iconsInRow;
    setContentSize({rowWidth, titleHeight + static_cast<float>(rows) * iconRoom.height + 10});
    return true;
}

void FightResultEntity::addIcon(engine::Node* icon) {
    const engine::Vec2 place{static_cast<float>(icons_ % iconsInRow),
                             static_cast<float>(icons_ / iconsInRow)};
    icon->setScale(iconScale);
    icon->setPosition({iconRoom.width * (place.x + 0.5f), -titleHeight - iconRoom.height * (place.y + 0.5f)});
    addChild(icon);
    ++icons_;
}
