/*
 * Turns the rows of "card_addition" into models with a list of effects, kept by id, and answers
 * how much one adds to a soldier's value of one kind.
 */
#include "Classes/model/card_addition.h"

#include "Classes/config/json_config.h"
#include "Classes/util/fault.h"
#include "Classes/util/text.h"

CardAdditionModel::CardAdditionModel(const Json::Value& row) : description_(cellText(row, "description")) {
    for (const std::vector<int>& effect : readGroups(cellText(row, "effect"))) {
        // Short groups are reported and left out; longer ones are reported too, but their first
        // three numbers count.
        if (effect.size() != 3) REPORT_FAULT("a card addition needs soldier, kind and value");
        if (effect.size() >= 3) effects_.push_back({effect[0], effect[1], effect[2]});
    }
}

float CardAdditionModel::getValue(int soldierId, int additionType) const {
    // The first match decides: a value of 1500 gives 0.15.
    for (const Effect& effect : effects_)
        if (effect.soldierId == soldierId && effect.type == additionType)
            return static_cast<float>(effect.value) / 10000.0f;
    return 0;
}

void CardAdditionModelMgr::init() {
    for (const Json::Value& row : JsonConfig::instance()->readJsonConfig("card_addition", true)) {
        engine::Ref<CardAdditionModel>& addition = additions_[cellNumber(row, "id")];
        // For a repeated id the first row stays.
        if (!addition) addition = engine::Ref<CardAdditionModel>::adopt(new CardAdditionModel(row));
    }
}

CardAdditionModel* CardAdditionModelMgr::getModel(int id) const {
    const auto found = additions_.find(id);
    return found == additions_.end() ? nullptr : found->second.get();
}
