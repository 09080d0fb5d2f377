#pragma once
// Where ingots buy what runs short: energy, coins, room for generals. Also tells that coins or ingots are
// short.
//   addChild(QXRMBExchangeLayer::create(EXCHANGE_ENERGY), 2000);
//   if (canPay(Currency::ingots, price)) sendMessage(...);

#include <algorithm>
#include <optional>

#include "Classes/UI/dialog/exchange_prices.h"
#include "engine/scene/layer.h"
#include "engine/text/label.h"

class ObjectPropUpdate;
class QXButton;
class RmbBuyEnergyAck;

enum RMBEXCHANGETYPE {
    EXCHANGE_RMB,
    EXCHANGE_ENERGY,
    EXCHANGE_MONEYTREE,
    EXCHANGE_CARDPKG,
    EXCHANGE_MONEY,
};
// Numbers from outside: the nearest that there is.
inline RMBEXCHANGETYPE exchangeKind(int number) {
    return static_cast<RMBEXCHANGETYPE>(std::clamp<int>(number, EXCHANGE_RMB, EXCHANGE_MONEY));
}

class QXRMBExchangeLayer : public engine::Layer {
  public:
    static QXRMBExchangeLayer* create(RMBEXCHANGETYPE kind) { return engine::make<QXRMBExchangeLayer>(kind); }
    using Layer::init;
    bool init(RMBEXCHANGETYPE kind);
    // Over the running scene.
    static void open(RMBEXCHANGETYPE kind);
    // The notice that ingots are short, or the tip that they can't be bought yet.
    static void rmbExchangeLayer(engine::Node* parent);

    // Purchases left today; while several are made at once, only those that the player can pay.
    int getLeftDui() const;
    void refreshData();
    void doExchange();

    void onLeave() override;
    // It covers the screen, and goes with a touch beside it.
    bool touchBegan(engine::Touch*) override { return true; }
    void touchEnded(engine::Touch* touch) override;

  private:
    void addBundleChoice(int purchases);
    void tickBundle();
    void setBundle(bool buys);
    void offerEnergy();
    void offerCoins();
    void tellSoldOut();
    void send();
    void answered(const RmbBuyEnergyAck& answer);
    void playerChanged(const ObjectPropUpdate&);
    void tellGain(int coins);
    void refused();
    void dismiss();

    RMBEXCHANGETYPE kind_ = EXCHANGE_RMB;
    ExchangePrices prices_;
    ExchangePrices::Bundle bundle_;
    bool buysBundle_ = false;
    std::optional<int> coinsDue_;  // of a purchase that the servers have yet to grant, perhaps 0

    engine::Node* frame_ = nullptr;
    engine::Label *text_ = nullptr, *bundleText_ = nullptr;
    QXButton *confirm_ = nullptr, *cancel_ = nullptr, *tick_ = nullptr;
};

enum class Currency { coins, ingots };
// Otherwise the player is shown how he comes by more.
bool canPay(Currency currency, int64_t price);

// Offers energy to a player who lacks it, or tells him why he can't buy any.
void offerEnergy(const std::string& otherwise);

// Tells that the VIP level is too low, and perhaps for what.
class QXVipUpgradeLayer : public engine::Layer {
  public:
    static QXVipUpgradeLayer* create(const std::string& text = {}) {
        return engine::make<QXVipUpgradeLayer>(text);
    }
    using Layer::init;
    bool init(const std::string& text);
    bool touchBegan(engine::Touch*) override { return true; }
};
