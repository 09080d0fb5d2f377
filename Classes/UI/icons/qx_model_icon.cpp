/*
 * Turns an id into a finished icon or a name. Ids below 0 are looked up in a table of resources
 * under their opposite number; the others are sorted by ModelMgr::getContainerType() to a builder,
 * which makes a fresh model, gives it to a new icon and shows or hides its name. An id of no known
 * kind ends at the placeholder.
 */
#include "Classes/UI/icons/qx_model_icon.h"

#include "Classes/UI/icons/card_head.h"
#include "Classes/UI/icons/goods_icons.h"
#include "Classes/model/card_model.h"
#include "Classes/model/chip_model.h"
#include "Classes/model/equip_model.h"
#include "Classes/model/item_model.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/owned_goods.h"
#include "Classes/model/stone_model.h"

namespace {

struct ResourceIcon {
    int number;
    const char *picture, *name;
};
// There is no entry 7, so resource() answers it with the placeholder. Entry 8 has a picture but a
// null name, which every reader of the name has to allow for.
constexpr ResourceIcon resources[] = {
    {1, "ui/public/i_tongqian.png", "COIN"},         {2, "ui/public/i_yinliang.png", "UI_0006"},
    {3, "ui/public/i_jingyan.png", "UI_0044"},       {4, "ui/public/vip1.png", "VIP_CAN_GET_1"},
    {5, "ui/public/vip2.png", "VIP_CAN_GET_2"},      {6, "ui/public/vip3.png", "VIP_CAN_GET_3"},
    {8, "ui/public/i_youjian.png", nullptr},         {9, "ui/public/wujiangdian.png", "GENERALPOINT"},
    {10, "ui/public/i_rongyu.png", "PVP_TXT_HONOR"}, {11, "ui/public/i_huoyue.png", "MISSION_ACTIVITY"}};
constexpr ResourceIcon unknown{0, "placeholder.png", nullptr};

const ResourceIcon& resource(int number) {
    for (const ResourceIcon& known : resources)
        if (known.number == number) return known;
    return unknown;
}

// The Ref returned here owns the new model only for the moment; the icon holds a Ref of its own,
// which keeps the model alive afterwards.
template <class Model>
engine::Ref<Model> modelOf(int id) {
    return engine::Ref<Model>::adopt(new Model(id));
}

}  // namespace

QXTouchAbleSprite* QXModelIcon::getModelIcon(int id, int count, bool showName) {
    // For example -1 becomes number 1, the coins.
    if (id < 0) return getXXIcon(-id, count, showName);
    switch (ModelMgr::getContainerType(id)) {
        case CONTAINER_CARD:
            return getCardHead(id, count, showName);
        case CONTAINER_EQUIP:
            return getEquipItem(id, count, showName);
        case CONTAINER_ITEM:
            return getItemSprite(id, count, showName);
        case CONTAINER_GEM:
            return getGemItem(id, count, showName);
        case CONTAINER_CHIP:
            return getChipCardHead(id, count, showName);
        case CONTAINER_NONE:
            break;
    }
    // The table has no number 0, so this gives the placeholder. It has no name either: only the
    // count can appear on its plate.
    return getXXIcon(0, count, showName);
}

QXTouchAbleSprite* QXModelIcon::getCardHead(int id, int count, bool showName) {
    CardHead* head = CardHead::createWithCardCm(modelOf<CardModel>(id));
    head->setCardNameByNum(count);
    head->setCardNameVisible(showName);
    return head;
}

QXTouchAbleSprite* QXModelIcon::getChipCardHead(int id, int count, bool showName) {
    const auto chip = modelOf<ChipModel>(id);
    // A chip carries its count in the model, because createWithChipModel() takes none. It is set
    // before the head is built from it.
    chip->setCount(count);
    CardHead* head = CardHead::createWithChipModel(chip);
    head->setCardNameVisible(showName);
    return head;
}

QXTouchAbleSprite* QXModelIcon::getItemSprite(int id, int count, bool showName) {
    ItemSprite* icon = ItemSprite::create();
    icon->setItemModel(modelOf<ItemModel>(id), count);
    icon->setNameVisible(showName);
    return icon;
}

QXTouchAbleSprite* QXModelIcon::getEquipItem(int id, int count, bool showName) {
    EquipItem* icon = EquipItem::create();
    icon->setEquipModel(modelOf<EquipModel>(id), count);
    icon->setNameVisible(showName);
    return icon;
}

QXTouchAbleSprite* QXModelIcon::getGemItem(int id, int count, bool showName) {
    GemItem* icon = GemItem::create();
    icon->setStoneModel(modelOf<StoneModel>(id), count);
    icon->setNameVisible(showName);
    return icon;
}

QXTouchAbleSprite* QXModelIcon::getXXIcon(int number, int count, bool showName) {
    const ResourceIcon& shown = resource(number);
    QXTouchAbleSprite* icon = QXTouchAbleSprite::createWithImgName(shown.picture);
    // This plain sprite has no plate of its own, unlike the goods icons, which have one and hide
    // it. Number 8 with a count of 0 gives an empty text, and the plate then hides itself.
    if (showName) NamePlate::addTo(icon)->setText(withCount(shown.name ? gameText(shown.name) : "", count));
    return icon;
}

std::string QXModelIcon::getName(int id) {
    // Zero counts as a model id here, as it does in getModelIcon(). Below 0, a resource without a
    // name gives an empty string: -8 does, and so does an unknown one like -7.
    if (id >= 0) return goodsName(id);
    const char* name = resource(-id).name;
    return name ? gameText(name) : "";
}

QXTouchAbleSprite* addIcon(engine::Node* parent, int id, engine::Vec2 at, float scale) {
    QXTouchAbleSprite* icon = QXModelIcon::getModelIcon(id, 0, false);
    icon->setScale(scale);
    icon->setPosition(at);
    parent->addChild(icon);
    return icon;
}
