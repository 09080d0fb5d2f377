#pragma once
// The generals of one side who lead one kind of soldiers.

#include <vector>

#include "Classes/model/card_model.h"

class QXFightCard {
  public:
    // The side's first soldiers of that type.
    explicit QXFightCard(int soldierType) : SoldierID_(4 * soldierType + 1) {}

    void addCard(CardModel* card);
    void removeCard(const CardModel* card);
    void clear();
    // The totals follow what has become of the cards.
    void calcData();
    const std::vector<engine::Ref<CardModel>>& cards() const { return cards_; }

    void resetAllCanRecruit();
    // The first one who may lead a squad, or the strongest; null without one.
    CardModel* getCanRecruitCard(bool strongest) const;

    PROPERTY(int, SoldierID, 0)
    PROPERTY(int, HP, 0)  // of all cards together
    PROPERTY(int, DMG, 0)

  private:
    std::vector<engine::Ref<CardModel>> cards_;
};
