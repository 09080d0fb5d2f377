#pragma once
// One piece of equipment: worn by a general or in the bag, with up to four gems set in it.

#include <string>
#include <vector>

#include "Classes/model/goods_model.h"

class StoneModel;

class EquipModel : public GoodsModel {
  public:
    // 1 weapon, 2 armour, 3 helmet, 4 boots.
    static constexpr int positions = 4;
    static constexpr int gemSlots = 4;

    EquipModel();
    explicit EquipModel(int modelId);

    PROPERTY(int, CardDBId, 0)     // the general who wears it; 0: in the bag
    PROPERTY(int, Loc, 0)          // its place in the bag
    PROPERTY(int, Enhance, 0)      // strengthen level
    PROPERTY(int, STONE_SLOT, 0)   // a byte a slot: gem model id - 4000
    PROPERTY(int, STONE_EXP1, 0)   // a half a slot: experience of the gems in slots 0 and 1
    PROPERTY(int, STONE_EXP2, 0)   // in slots 2 and 3
    PROPERTY(int, STONE_LEVEL, 0)  // a byte a slot
    PROPERTY(bool, SelectedSellFlag, false)

    PROPERTY(int, Position, 0)
    PROPERTY(int, ConvertTimes, 0)
    PROPERTY(int, Enhance_times, 0)
    PROPERTY(int, Enhance_times_reduce, 0)
    PROPERTY(int, Quality, 0)
    PROPERTY(int, HP, 0)
    PROPERTY(int, Dmg, 0)
    PROPERTY(int, HP_up, 0)  // for each strengthen level
    PROPERTY(int, Dmg_up, 0)
    PROPERTY(int, Level_up_id, 0)  // what it becomes at the next rank
    PROPERTY(int, InitSlot, 0)
    PROPERTY(int, MaxSlot, 0)
    PROPERTY(int, Price, 0)
    PROPERTY(std::string, Levelup_source)
    PROPERTY(std::string, EquipName)

    std::string getEquipNameWithQiangHuaLevel() const;
    int getBaseHP() const { return getHP() + getHP_up() * getEnhance(); }
    int getBaseDmg() const { return getDmg() + getDmg_up() * getEnhance(); }
    // What the gems add.
    int getAddHP() const;
    int getAddDmg() const;
    int getTotalHP() const { return getBaseHP() + getAddHP(); }
    int getTotalDmg() const { return getBaseDmg() + getAddDmg(); }

    // Null for an empty slot.
    engine::Ref<StoneModel> getGem(int slot) const;
    // 0: the low half.
    static int getWordValue(int word, int half) { return word >> 16 * half & 0xffff; }

  private:
    void readRow(const Json::Value& row) override;
    void setProperty(int id, int value) override;
};

// The question whether to sell pieces, and below it the gems that would go with them.
std::string askingToSell(const std::string& question, const std::vector<const EquipModel*>& pieces);
