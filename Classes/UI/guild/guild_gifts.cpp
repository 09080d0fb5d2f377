/*
 * Works out what a gift earns and counts what the player could give. The rates come from the table
 * "guild_exp_get", whose row is the numeric value of Gift, so reordering that enum would pick
 * wrong rates.
 */
#include "Classes/UI/guild/guild_gifts.h"

#include <algorithm>

#include "Classes/config/json_config.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/equip_model.h"
#include "Classes/model/item_model.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/send.h"
#include "Classes/proto/Gang.pb.h"
#include "Classes/util/text.h"

namespace {

const Json::Value& rateOf(Gift gift) {
    return tableRow(JsonConfig::instance()->readJsonConfig("guild_exp_get", true), static_cast<int>(gift));
}

}  // namespace

int contributionOf(Gift gift, int64_t count) {
    const Json::Value& rate = rateOf(gift);
    const int portion = cellNumber(rate, "num");
    // Divides first, so a started portion earns nothing: with num 100 and exp 1, a count of 250
    // gives 250 / 100 = 2. A portion of zero or less yields 0 instead of a division by zero.
    return portion > 0 ? static_cast<int>(count / portion * cellNumber(rate, "exp")) : 0;
}

std::string describeRate(Gift gift) {
    const Json::Value& rate = rateOf(gift);
    const int portion = cellNumber(rate, "num");
    return fillText(gameText("GUILD_GIFT_RATE"),
                    {portion > 1 ? " " + howManyWan(portion) : "", howManyWan(cellNumber(rate, "exp"))});
}

std::string describeGain(int contribution) {
    return fillText(gameText("GUILD_GIFT_GAIN"), {howManyWan(contribution)});
}

bool isMaterial(const ItemModel& item) {
    // Both ends belong to the range, and an item with a count of zero is no material.
    constexpr int first = 3004, last = 3043;
    return item.getModelId() >= first && item.getModelId() <= last && item.getCount() > 0;
}

int countSparePieces() {
    const auto& pieces = models().getEquipModel();
    // A piece is spare when it carries no card id above zero.
    return static_cast<int>(std::count_if(pieces.begin(), pieces.end(),
                                          [](const auto& piece) { return piece.second->getCardDBId() < 1; }));
}

int countMaterials() {
    const auto& items = models().getItemModel();
    return static_cast<int>(
        std::count_if(items.begin(), items.end(), [](const auto& item) { return isMaterial(*item.second); }));
}

bool sendGift(const GangDonate& gift) { return sendOnce(MessageId::GangDonate, &gift); }
