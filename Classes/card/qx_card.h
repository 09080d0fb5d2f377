/*
 * Ties a CardModel to a scene node and holds a reference to it for as long as the node lives; init
 * refuses a null model.
 */
#pragma once
// The sprite of a general's card.

#include "Classes/model/card_model.h"
#include "engine/scene/node.h"

class QXCard : public engine::Node {
  public:
    static QXCard* create(CardModel* model) { return engine::make<QXCard>(model); }
    bool init(CardModel* model) {
        model_ = model;
        return model != nullptr;
    }
    CardModel* getCardModel() const { return model_; }

  private:
    engine::Ref<CardModel> model_;
};
