/*
 * Turns a stack of chips into the general it stands for: the card id from the table goes first,
 * else one worked out from the chip's own id, and the card is built when first asked for.
 */
#include "Classes/model/chip_model.h"

#include "Classes/config/json_config.h"
#include "Classes/model/card_model.h"
#include "Classes/model/model_mgr.h"

ChipModel::ChipModel() : GoodsModel("card_chip", CHIP_START_ID) {}
ChipModel::ChipModel(int modelId) : ChipModel() { initChecked(modelId, "ChipModel"); }
ChipModel::~ChipModel() = default;

void ChipModel::readRow(const Json::Value& row) {
    setName(cellText(row, "name"));
    setCardModelId(cellNumber(row, "card_id"));
}

void ChipModel::setProperty(int id, int value) {
    if (id == 3) setCount(value);
}

// The first chip id gives general 1, the next one 2; ids below the start give 0.
int ChipModel::SwitchCardModelID(int chipModelId) {
    return chipModelId >= CHIP_START_ID ? chipModelId - (CHIP_START_ID - 1) : 0;
}

CardModel* ChipModel::getCardModel() {
    // Chips without a row still show their general.
    const int general = getCardModelId() > 0 ? getCardModelId() : SwitchCardModelID(getModelId());
    if (general <= 0) return nullptr;
    // Another general replaces the kept card, so callers should not hold on to the earlier
    // pointer.
    if (!card_ || card_->getModelId() != general)
        card_ = engine::Ref<CardModel>::adopt(new CardModel(general));
    return card_;
}

int ChipModel::getCardStarLevel() {
    const CardModel* card = getCardModel();
    return card ? card->getInitCardStarLevel() : 0;
}
