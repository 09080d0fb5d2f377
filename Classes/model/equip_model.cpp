/*
 * Fills a piece of equipment from its table row and from numbered properties, and works out what
 * its gems add. The gems are not kept as objects: kind, level and experience lie packed in the
 * STONE properties, and getGem unpacks one slot into a new StoneModel at each call. The sums and
 * the sale question build on getGem, and changing the object it returns does not change the
 * equipment.
 */
#include "Classes/model/equip_model.h"

#include "Classes/config/txt_config.h"
#include "Classes/model/columns.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/stone_model.h"
#include "Classes/util/text.h"

namespace {

constexpr NumberColumn<EquipModel> equipColumns[] = {
    {"res_id", &EquipModel::setResId},
    {"position", &EquipModel::setPosition},
    {"convert_times", &EquipModel::setConvertTimes},
    {"enhance_times", &EquipModel::setEnhance_times},
    {"enhance_times_reduce", &EquipModel::setEnhance_times_reduce},
    {"quality", &EquipModel::setQuality},
    {"hp", &EquipModel::setHP},
    {"dmg", &EquipModel::setDmg},
    {"hp_up", &EquipModel::setHP_up},
    {"dmg_up", &EquipModel::setDmg_up},
    {"levelup_id", &EquipModel::setLevel_up_id},
    {"init_slot", &EquipModel::setInitSlot},
    {"max_slot", &EquipModel::setMaxSlot},
    {"price", &EquipModel::setPrice}};

}  // namespace

EquipModel::EquipModel() : GoodsModel("equip", EQUIP_START_ID) {}
EquipModel::EquipModel(int modelId) : EquipModel() { initChecked(modelId, "EquipModel"); }

void EquipModel::readRow(const Json::Value& row) {
    readNumbers(row, *this, equipColumns);
    setLevelup_source(cellText(row, "levelup_source"));
    setEquipName(cellText(row, "name"));
}

// Ids not listed, 4 among them, leave the piece as it is.
void EquipModel::setProperty(int id, int value) {
    switch (id) {
        case 2:
            return setLoc(value);
        case 3:
            return setEnhance(value);
        case 5:
            return setCardDBId(value);
        case 6:
            return setSTONE_SLOT(value);
        case 7:
            return setSTONE_EXP1(value);
        case 8:
            return setSTONE_EXP2(value);
        case 9:
            return setSTONE_LEVEL(value);
    }
}

std::string EquipModel::getEquipNameWithQiangHuaLevel() const {
    return getEnhance() > 0 ? getEquipName() + "+" + std::to_string(getEnhance()) : getEquipName();
}

engine::Ref<StoneModel> EquipModel::getGem(int slot) const {
    // Above 127 a slot counts as empty, unlike in the records of other players.
    const auto kind = static_cast<int8_t>(ModelMgr::getByteValue(getSTONE_SLOT(), slot));
    if (kind <= 0) return nullptr;
    auto gem = engine::Ref<StoneModel>::adopt(new StoneModel);
    // Kinds count from 1, so kind 1 is the gem GEM_START_ID itself.
    gem->forUIInit(GEM_START_ID - 1 + kind);
    gem->setLevel(ModelMgr::getByteValue(getSTONE_LEVEL(), slot));
    // Slots 0 and 1 share the first word, 2 and 3 the second. A word of 327683 is 5 * 65536 + 3,
    // so the even slot has 3 and the odd one 5.
    gem->setExp(getWordValue(slot < 2 ? getSTONE_EXP1() : getSTONE_EXP2(), slot % 2));
    return gem;
}

// Goes over all four slots whatever InitSlot and MaxSlot say; empty ones add nothing.
int EquipModel::getAddHP() const {
    int sum = 0;
    for (int slot = 0; slot < gemSlots; ++slot)
        if (const auto gem = getGem(slot)) sum += gem->getTotalHP();
    return sum;
}

int EquipModel::getAddDmg() const {
    int sum = 0;
    for (int slot = 0; slot < gemSlots; ++slot)
        if (const auto gem = getGem(slot)) sum += gem->getTotalDmg();
    return sum;
}

std::string askingToSell(const std::string& question, const std::vector<const EquipModel*>& pieces) {
    constexpr int most = 4;
    std::string names;
    int count = 0;
    for (const EquipModel* piece : pieces)
        for (int slot = 0; slot < EquipModel::gemSlots; ++slot) {
            const auto gem = piece->getGem(slot);
            // The count goes on past the fourth gem although no more names are added, which tells
            // afterwards whether dots are needed: six gems show four names and dots, exactly four
            // show no dots.
            if (!gem || ++count > most) continue;
            names += (names.empty() ? "" : ", ") + gem->getGemName() + " " + levelText(gem->getLevel());
        }
    if (count > most) names += ", ...";
    return names.empty() ? question : question + "\n" + fillText(gameText("SALE_GEMS"), {names});
}
