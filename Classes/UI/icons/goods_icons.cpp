/*
 * Fills the icons of items, equipment and gems from their models. Each setter hands its model, a
 * ready text and a colour to show(), which keeps the model, asks for the picture by resource id
 * and writes the name plate. The typed getters cast that one kept model back. For equipment a
 * single table turns quality into both the frame and the colour of the name.
 */
#include "Classes/UI/icons/goods_icons.h"

#include "Classes/config/txt_config.h"
#include "Classes/model/equip_model.h"
#include "Classes/model/item_model.h"
#include "Classes/model/stone_model.h"
#include "Classes/util/colours.h"

namespace {

// Differs from NamePlate::tag, which is 100, so that taking the frame away leaves the name plate
// in place.
constexpr int frameTag = 110;

struct EquipQuality {
    int quality, colour;
    const char* frame;
};
constexpr EquipQuality qualities[] = {{2, QX_COLOR_GREEN, "ui/public/i_lv.png"},
                                      {3, QX_COLOR_BLUE, "ui/public/i_lan.png"},
                                      {4, QX_COLOR_PURPLE, "ui/public/i_zi.png"},
                                      {5, QX_COLOR_ORANGE, "ui/public/i_cheng.png"},
                                      {6, QX_COLOR_RED, "ui/public/i_hong.png"}};

// Null for a quality outside 2 to 6, so the callers check: such equipment gets no frame and the
// default colour.
const EquipQuality* find(int quality) {
    const auto* found = std::find_if(std::begin(qualities), std::end(qualities),
                                     [quality](const EquipQuality& q) { return q.quality == quality; });
    return found == std::end(qualities) ? nullptr : found;
}

std::string levelOf(const StoneModel& gem) { return levelText(gem.getLevel()); }

}  // namespace

bool GoodsIcon::init(Handler touched) {
    if (!QXRemoteSprite::init("ui/public/kuang.png", std::move(touched))) return false;
    // Both show() and setName() write through name_, so init() must have succeeded before either
    // is called.
    name_ = NamePlate::addTo(this);
    return true;
}

void GoodsIcon::show(GoodsModel* goods, const std::string& name, engine::Colour colour) {
    goods_ = goods;
    setResId(goods->getResId());
    name_->setText(name, colour);
}

void ItemSprite::setItemModel(ItemModel* item, int count) {
    show(item, withCount(item->getItemName(), count), {});
}
ItemModel* ItemSprite::getItemModel() const { return static_cast<ItemModel*>(goods()); }

void EquipItem::setEquipModel(EquipModel* equipment, int count) {
    const std::string name = equipment->getEquipNameWithQiangHuaLevel();
    show(equipment, count < 1 ? name : withCount(name, count), getEquipColor(equipment->getQuality()));
    // An icon can be given another model later. Without this the frame of the old quality would
    // stay beside the new one, or alone when the new quality has none.
    removeChildByTag(frameTag);
    const EquipQuality* quality = find(equipment->getQuality());
    if (quality) addPicture(this, {quality->frame, engine::Rect({}, contentSize()).centre(), frameTag, 1});
}
EquipModel* EquipItem::getEquipModel() const { return static_cast<EquipModel*>(goods()); }

void EquipItem::showLevelAlone() {
    // Reads the kept model, so setEquipModel() must come first. Level 0 gives an empty text, and
    // that hides the whole plate.
    const int level = getEquipModel()->getEnhance();
    setName(level > 0 ? "+" + std::to_string(level) : "", getEquipColor(getEquipModel()->getQuality()));
}

engine::Colour EquipItem::getEquipColor(int quality) {
    const EquipQuality* found = find(quality);
    return found ? qxColor(found->colour) : engine::Colour();
}

void GemItem::setStoneModel(StoneModel* gem, int count) {
    // The level stands on a second line and is there even when a count below 1 leaves the number
    // out.
    show(gem, withCount(gem->getGemName(), count) + "\n" + levelOf(*gem), getGemColor(gem->getQuality()));
}
void GemItem::showLevelAlone() {
    setName(levelOf(*getStoneModel()), getGemColor(getStoneModel()->getQuality()));
}
StoneModel* GemItem::getStoneModel() const { return static_cast<StoneModel*>(goods()); }
