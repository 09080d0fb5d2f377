#include "Classes/model/qx_fight_card.h"

#include <algorithm>

void QXFightCard::addCard(CardModel* card) {
    if (!card) return;
    cards_.push_back(card);
    calcData();
}

void QXFightCard::removeCard(const CardModel* card) {
    cards_.erase(std::remove_if(cards_.begin(), cards_.end(),
                                [=](const auto& fighter) { return fighter == card; }),
                 cards_.end());
    calcData();
}

void QXFightCard::clear() {
    resetAllCanRecruit();
    cards_.clear();
    calcData();
}

void QXFightCard::calcData() {
    int hp = 0, dmg = 0;
    for (const auto& fighter : cards_) {
        hp += fighter->getMaxHP();
        dmg += fighter->getDmg();
    }
    setHP(hp);
    setDMG(dmg);
}

void QXFightCard::resetAllCanRecruit() {
    for (const auto& fighter : cards_) fighter->setCanRecruit(true);
}

CardModel* QXFightCard::getCanRecruitCard(bool strongest) const {
    CardModel* chosen = nullptr;
    for (const auto& fighter : cards_) {
        if (!fighter->getCanRecruit()) continue;
        if (!strongest) return fighter;
        if (!chosen || fighter->getPowerNum() > chosen->getPowerNum())
            chosen = fighter;
    }
    return chosen;
}
