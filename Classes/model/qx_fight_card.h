#pragma once
// The generals of one side who lead one kind of soldiers.

#include <vector>

#include "Classes/model/card_model.h"

class QXFightCard {
  public:
    void addCard(CardModel* card) { cards_.push_back(card); }
    void clear() { cards_.clear(); }
    const std::vector<engine::Ref<CardModel>>& cards() const { return cards_; }

  private:
    std::vector<engine::Ref<CardModel>> cards_;
};
