#pragma once
// A stack of equal items.

#include <string>

#include "Classes/model/goods_model.h"

class ItemModel : public GoodsModel {
  public:
    ItemModel();
    explicit ItemModel(int modelId);

    PROPERTY(int, Count, 0)
    PROPERTY(int, Loc, 0)         // its place in the bag
    PROPERTY(int, EquipPiece, 0)  // above 0: a part for composing equipment
    PROPERTY(std::string, ItemName)
    PROPERTY(int, Quality, 0)

  private:
    void readRow(const Json::Value& row) override;
    void setProperty(int id, int value) override;
};
