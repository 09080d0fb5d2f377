/*
 * Holds the generals who lead one kind of soldiers, adds up their strength and picks who may lead
 * the next squad. Whether one may is stored in the general himself, not in this list.
 */
#include "Classes/model/qx_fight_card.h"

#include <algorithm>

void QXFightCard::addCard(CardModel* card) {
    if (card) cards_.push_back(card);
}

// Drops every entry of this general, should he be in the list twice.
void QXFightCard::removeCard(CardModel* card) {
    cards_.erase(std::remove(cards_.begin(), cards_.end(), engine::Ref<CardModel>(card)), cards_.end());
}

void QXFightCard::clear() {
    // Must come first: afterwards the list no longer reaches the generals.
    resetAllCanRecruit();
    cards_.clear();
}

int QXFightCard::getHP() const {
    int sum = 0;
    for (const auto& card : cards_) sum += card->getMaxHP();
    return sum;
}

int QXFightCard::getDMG() const {
    int sum = 0;
    for (const auto& card : cards_) sum += card->getDmg();
    return sum;
}

void QXFightCard::resetAllCanRecruit() {
    for (const auto& card : cards_) card->setCanRecruit(true);
}

CardModel* QXFightCard::getCanRecruitCard(bool strongest) const {
    CardModel* chosen = nullptr;
    for (const auto& card : cards_) {
        if (!card->getCanRecruit()) continue;
        if (!strongest) return card;
        // Of equally strong ones the first added wins.
        if (!chosen || card->getPowerNum() > chosen->getPowerNum()) chosen = card;
    }
    return chosen;
}
