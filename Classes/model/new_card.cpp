/*
 * Builds a card from a model id at level 1, with damage and health each summed from a starting
 * value and a level-up part.
 */
#include "Classes/model/new_card.h"

engine::Ref<CardModel> newCard(int modelId) {
    const auto card = engine::Ref<CardModel>::adopt(new CardModel(modelId));
    card->setCardLevel(1);
    card->setDmg(card->getInitDmg() + card->getDmg_LevelUp());
    card->setMaxHP(card->getInitHP() + card->getHP_LevelUp());
    return card;
}
