/*
 * Asks a script for prices, passing it the player's attributes, VIP limits and purchases of the
 * day. The constructor runs the script; if that fails, known_ is false and none of its functions
 * is called. The energy purchases that are left are worked out without it.
 */
#include "Classes/UI/dialog/exchange_prices.h"

#include <algorithm>

#include "Classes/config/client_config.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/vip.h"
#include "engine/script/script_engine.h"

namespace {

constexpr int mostPurchasesAtOnce = 200;

// One attribute holds both counts: half 0 is for coins, half 1 for energy.
int boughtToday(int half) { return ModelMgr::getWordValue(attribute(ACTOR_PROP_BOUGHT_TODAY), half); }

int ask(const char* function, engine::ScriptArguments arguments = {}, int otherwise = 0) {
    return engine::scripts().isFunction(function) ? engine::scripts().call(function, arguments)->integer()
                                                  : otherwise;
}

int coinPurchasesAllowed() { return ModelMgr::instance()->getVIP()->getMoneyTreeTimesConfig(); }

}  // namespace

ExchangePrices::ExchangePrices() : known_(runClientConfig(priceRules)) {}

int ExchangePrices::energyBoughtToday() { return boughtToday(1); }

int ExchangePrices::energyPurchasesLeft() {
    return std::max(ModelMgr::instance()->getVIP()->getActionBuyTimesConfig() - energyBoughtToday(), 0);
}

int ExchangePrices::energy() const { return known_ ? ask("GetRMBCostBuyEnergy", {energyBoughtToday()}) : 0; }
int ExchangePrices::coins() const { return known_ ? ask("GetRMBCostBuyMoney", {boughtToday(0)}) : 0; }

int ExchangePrices::coinsGained() const {
    return known_ ? ask("GetMoneyByRMB", {attribute(ACTOR_PROP_LEVEL)}) : 0;
}

int ExchangePrices::bagSlotsGained() const { return known_ ? ask("GetCardPKGNumByRMB") : 0; }

int ExchangePrices::bagSlots() const {
    const int slots = attribute(ACTOR_PROP_BAG_SLOTS), each = bagSlotsGained();
    // The price depends on how many packs the slots make up: 40 slots at 5 each are 8. If a pack
    // has no size, the slots themselves are passed, which avoids dividing by 0.
    return known_ ? ask("GetRMBCostBuyCardPKG", {each > 0 ? slots / each : slots}) : 0;
}

// The script answers with times, price and coins, in this order. Without it, the bundle is one
// purchase for 0.
ExchangePrices::Bundle ExchangePrices::coinBundle() const {
    if (!known_) return {};
    const auto answer = engine::scripts().call(
        "GetOneKeyBuyMoney",
        {boughtToday(0), coinPurchasesAllowed(), attribute(ACTOR_PROP_RMB), attribute(ACTOR_PROP_LEVEL)}, 3);
    return {answer[0].integer(), answer[1].integer(), answer[2].integer()};
}

int ExchangePrices::coinPurchasesLeft() const {
    const int most = known_ ? ask("GetOneKeyBuyMoneyMaxTimes", {}, mostPurchasesAtOnce) : mostPurchasesAtOnce;
    // With 30 allowed and 12 bought, 18 are left, unless the limit for one go is lower. More
    // bought than allowed gives 0.
    return std::clamp(coinPurchasesAllowed() - boughtToday(0), 0, most);
}
