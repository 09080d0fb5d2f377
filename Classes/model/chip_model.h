#pragma once
// A stack of hero chips: enough of them become the general's card. It stays when it is used up.

#include <string>

#include "Classes/model/goods_model.h"

class CardModel;

class ChipModel : public GoodsModel {
  public:
    ChipModel();
    explicit ChipModel(int modelId);
    ~ChipModel() override;

    PROPERTY(int, Count, 0)
    PROPERTY(std::string, Name)
    PROPERTY(int, CardModelId, 0)

    // The general as he would arrive; null while the chip is of no known one.
    CardModel* getCardModel();
    int getCardStarLevel();
    static int SwitchCardModelID(int chipModelId);

  private:
    void readRow(const Json::Value& row) override;
    void setProperty(int id, int value) override;

    engine::Ref<CardModel> card_;
};
