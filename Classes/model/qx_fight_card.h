#pragma once
// The generals of one side who lead one kind of soldiers.

#include <vector>

#include "Classes/model/card_model.h"

class QXFightCard {
  public:
    // The side's first soldiers of that type.
    explicit QXFightCard(int soldierType) : SoldierID_(4 * soldierType + 1) {}

    void addCard(CardModel* card);
    void removeCard(CardModel* card);
    void clear();
    // Of all cards together.
    int getHP() const;
    int getDMG() const;
    const std::vector<engine::Ref<CardModel>>& cards() const { return cards_; }

    void resetAllCanRecruit();
    // The first one who may lead a squad, or the strongest; null without one.
    CardModel* getCanRecruitCard(bool strongest) const;

    PROPERTY(int, SoldierID, 0)

  private:
    std::vector<engine::Ref<CardModel>> cards_;
};
