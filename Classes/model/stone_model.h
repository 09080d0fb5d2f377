#pragma once
// A gem: loose in the bag, or set in equipment. It adds damage, hit points or both, more with each level.

#include <string>

#include "Classes/model/goods_model.h"

class StoneModel : public GoodsModel {
  public:
    enum Attribute { ATTRIBUTE_DMG = 1, ATTRIBUTE_HP = 2 };

    StoneModel();
    explicit StoneModel(int modelId);

    PROPERTY(int, Loc, 0)  // its place in the bag
    PROPERTY(int, Level, 0)
    PROPERTY(int, Exp, 0)

    PROPERTY(int, ConvertTimes, 0)
    PROPERTY(int, Quality, 0)
    PROPERTY(int, Price, 0)
    PROPERTY(int, Attribute1, 0)
    PROPERTY(int, Attribute1_num, 0)
    PROPERTY(int, Attribute1_up, 0)
    PROPERTY(int, Attribute2, 0)
    PROPERTY(int, Attribute2_num, 0)
    PROPERTY(int, Attribute2_up, 0)
    PROPERTY(int, ExpGet, 0)  // for the gem that devours it
    PROPERTY(int, MaxLevel, 0)
    PROPERTY(std::string, GemName)

    int getTotalDmg() const { return total(ATTRIBUTE_DMG); }
    int getTotalHP() const { return total(ATTRIBUTE_HP); }
    // The experience that leads to the next level.
    int getMaxExp() const;

  private:
    void readRow(const Json::Value& row) override;
    void setProperty(int id, int value) override;
    int total(Attribute kind) const;
};
