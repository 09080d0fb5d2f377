/*
 * Fills one assistant place from the server's message and keeps the fight flag of its general in
 * step. parseData ends in changeCardModel, which frees the general who leaves before it marks the
 * new one; updatePowerRate later replaces the power rate by what a script returns.
 */
#include "Classes/model/qx_assist_card.h"

#include "Classes/config/client_config.h"
#include "Classes/model/model_mgr.h"
#include "Classes/proto/Item.pb.h"
#include "engine/script/script_engine.h"

void QXAssistCard::parseData(const AssistantData& data) {
    setExclusiveCardID(data.exclusivecardid());
    setATKStoneID(data.atkstoneid());
    setHPStoneID(data.hpstoneid());
    setAtkRate(data.atkrate());
    setHPRate(data.hprate());
    setPowerRate(data.powerrate());
    setOpenFlag(data.openflag() != 0);
    changeCardModel(data.cardid());
}

void QXAssistCard::changeCardModel(int dbId) {
    // The same general again keeps his flag untouched.
    if (card_ && card_->getDBId() == dbId) return;
    if (card_) card_->setFightFlag(CardModel::free);
    card_ = ModelMgr::instance()->getCardModelByDBID(dbId);
    if (card_) card_->setFightFlag(CardModel::assistant);
}

void QXAssistCard::updatePowerRate() {
    constexpr int rules = 15;
    constexpr char function[] = "AssistantCard_GetBuff";
    // Without a general or the script function, the last rate stays.
    if (!card_ || !runClientConfig(rules) || !engine::scripts().isFunction(function)) return;
    setPowerRate(engine::scripts().call(function, {card_->getPowerNum()})->integer());
}
