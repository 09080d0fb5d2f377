#pragma once
// One place for an assistant general beside the line-up. He strengthens all who fight.

#include "Classes/model/card_model.h"

class AssistantData;

class QXAssistCard {
  public:
    explicit QXAssistCard(int index) : Index_(index) {}

    void parseData(const AssistantData& data);
    // By database id; 0 leaves the place empty.
    void changeCardModel(int dbId);
    CardModel* getCardModel() const { return card_; }
    // He is the general for whom the place was made.
    bool exclusiveActive() const { return card_ && card_->getModelId() == getExclusiveCardID(); }
    void updatePowerRate();

    PROPERTY(int, Index, 0)
    PROPERTY(int, ExclusiveCardID, 0)  // a model id
    PROPERTY(int, ATKStoneID, 0)
    PROPERTY(int, HPStoneID, 0)
    PROPERTY(bool, OpenFlag, false)
    // Thousandths.
    PROPERTY(int, AtkRate, 0)
    PROPERTY(int, HPRate, 0)
    PROPERTY(int, PowerRate, 0)  // from his power, for both

  private:
    engine::Ref<CardModel> card_;
};
