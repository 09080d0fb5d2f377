/*
 * Applies the server's news of the player's cards to the card map and to all that depends on it. A
 * card's fight flag says which followers are affected: fighters sit in the lists of fightCards,
 * assistants in the places of assistCards. Each change therefore updates the map or the flags,
 * then the lists, and then has the buffs or group skills worked out again.
 */
#include "Classes/model/owned_cards.h"

#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/qx_db.h"
#include "Classes/model/qx_player.h"
#include "Classes/model/server_list.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "engine/base/log.h"
#include "engine/base/notices.h"

namespace {

QXPlayer& side() { return GameGlobal::instance()->players[OWNER_PLAYER]; }

void addCard(int dbId, const GoodsProperties& properties) {
    ModelMgr* models = ModelMgr::instance();
    const auto card = engine::Ref<CardModel>::adopt(new CardModel);
    card->parseData(properties);
    models->getMapCardModel()[dbId] = card;
    // The model id is known only once parseData has read the properties.
    QXDb::instance()->updateTujianModelId(card->getModelId(), savedLogin().nroleid());
}

// Renews the rate of the place that holds the card before the buff over all assistants is
// calculated.
void assistantChanged(const CardModel* card) {
    for (QXAssistCard& place : side().assistCards())
        if (place.getCardModel() == card) place.updatePowerRate();
    side().calcAssistBuff();
}

}  // namespace

void updateCard(int dbId, const GoodsProperties& properties) {
    CardModel* card = ModelMgr::instance()->getCardModelByDBID(dbId);
    if (!card) return addCard(dbId, properties);
    // Taken before parseData overwrites the card in place; afterwards there would be nothing to
    // compare with.
    const int before = card->getPowerNum();
    card->parseData(properties);
    if (card->getFightFlag() == CardModel::assistant && card->getPowerNum() != before) assistantChanged(card);
}

void removeCard(int dbId) {
    ModelMgr* models = ModelMgr::instance();
    // The Ref keeps the card alive after the map has let go of it, as its flag and address are
    // still needed below.
    const engine::Ref<CardModel> card = models->getCardModelByDBID(dbId);
    if (!card) return;
    models->getMapCardModel().erase(dbId);
    if (card->getFightFlag() != CardModel::free) {
        for (QXFightCard& list : side().fightCards()) list.removeCard(card);
        // Assistants' places are not removed but set to card 0, which empties them.
        for (QXAssistCard& place : side().assistCards())
            if (place.getCardModel() == card) place.changeCardModel(0);
        GameGlobal::instance()->updateCardGroupSkills();
    }
    engine::notices().post("NOTIFY_CARD_GONE", dbId);
}

void setLineUp(const google::protobuf::RepeatedField<int>& cards) {
    // The old line is found through the lists, so its flags must be cleared before resetFightCard.
    // Cards with another flag, such as assistants, keep it.
    for (const QXFightCard& list : side().fightCards())
        for (const auto& card : list.cards())
            if (card->getFightFlag() == CardModel::lineUp) card->setFightFlag(CardModel::free);
    side().resetFightCard();
    for (int place = 0; place < cards.size(); ++place) {
        if (cards[place] <= 0) continue;
        CardModel* card = ModelMgr::instance()->getCardModelByDBID(cards[place]);
        if (card)
            card->setFightFlag(CardModel::lineUp);
        else
            engine::logf("in line, but not owned: card %d", cards[place]);
        // The place runs on through the rows, and the remainder is the column: place 0 and place
        // soldierTypes both go to list 0. Empty places are skipped but still counted, so later
        // cards keep their column.
        side().fightCards()[static_cast<size_t>(place % QXPlayer::soldierTypes)].addCard(card);
    }
    GameGlobal::instance()->updateCardGroupSkills();
}
