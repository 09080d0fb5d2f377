#pragma once
// The generals of one side who lead one kind of soldiers.

#include <vector>

#include "Classes/card/qx_card.h"

class QXFightCard {
  public:
    void addCard(QXCard* card) { cards_.push_back(card); }
    void clear() { cards_.clear(); }
    const std::vector<engine::Ref<QXCard>>& cards() const { return cards_; }

  private:
    std::vector<engine::Ref<QXCard>> cards_;
};
