#pragma once
// One place for an assistant general beside the line-up.

#include "Classes/model/card_model.h"

class QXAssistCard {
  public:
    QXAssistCard(CardModel* card, int exclusiveId) : card_(card), exclusiveId_(exclusiveId) {}
    CardModel* getCardModel() const { return card_; }
    // The general for whom the place was made.
    bool exclusiveActive() const { return card_ && card_->getModelId() == exclusiveId_; }

  private:
    engine::Ref<CardModel> card_;
    int exclusiveId_;
};
