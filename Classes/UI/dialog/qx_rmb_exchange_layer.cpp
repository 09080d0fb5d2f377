/*
 * Sells energy, coins and bag room for ingots in one panel, whose kind decides its title, buttons,
 * text and request. A purchase runs from doExchange(), which compares price and ingots, through
 * send() to answered(), which shows the gain and then refreshes or closes the panel. coinsDue_
 * links the two ends: an answer counts only while it is set. refreshData() rewrites the text at
 * the start, after a granted purchase and whenever the player's properties change. canPay() and
 * offerEnergy() bring up the panel for other code that finds the player short.
 */
#include "Classes/UI/dialog/qx_rmb_exchange_layer.h"

#include <utility>

#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/components/side_veil.h"
#include "Classes/UI/effects/gain_effects.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/feature.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/vip.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/send.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/util/colours.h"
#include "Classes/util/front.h"
#include "Classes/util/qx_sig_slot.h"
#include "engine/app/director.h"
#include "engine/base/scheduler.h"

namespace {

constexpr int priority = -141, exchangeDepth = 2000;
constexpr int coinsShort = 2, currencyClosed = 59, soldOut = 60;
constexpr char frame[] = "ui/dialog/kuang01.png", cancelPicture[] = "ui/dialog/quxiao.png";

// By RMBEXCHANGETYPE.
constexpr struct {
    // A null title makes init() show the text for coinsShort, and a null confirm leaves out that
    // button, so that EXCHANGE_RMB is only a notice to be closed. init() indexes with the kind
    // itself: a new kind needs its row at the same place as in the enum.
    const char *title, *confirm;
} looks[] = {{"EXCHANGE_RMG", nullptr},
             {"EXCHANGE_ENERGY", "ui/dialog/goumai.png"},
             {"EXCHANGE_MONEYTREE", "ui/dialog/duihuan.png"},
             {"EXCHANGE_CARDPKG", "ui/dialog/kuochong.png"},
             {nullptr, "ui/dialog/qianwang.png"}};

int ingots() { return attribute(ACTOR_PROP_RMB); }
bool isEnergyFull() { return attribute(ACTOR_PROP_ENERGY) >= attribute(ACTOR_PROP_ENERGY_MAX); }
bool hasHighestVip() { return models().getVIP()->getVipLevel() >= VIP::highestLevel; }

// A dark veil over the screen with a frame in its middle.
engine::Node* addFrame(engine::Layer* layer, const char* picture) {
    addVeil(layer);
    layer->setTouchPriority(priority);
    layer->setTouchEnabled(true);
    return addPicture(layer, {picture, engine::windowCentre()});
}

QXButton* addFrameButton(engine::Node* frame, const char* picture, float x, std::function<void()> tapped) {
    constexpr float share = 0.21f;
    const float height = frame->contentSize().height * share;
    QXButton* button =
        addButton(frame, {picture, {frame->contentSize().width * x, height}}, std::move(tapped));
    button->setHandlerPriority(priority);
    return button;
}

}  // namespace

bool QXRMBExchangeLayer::init(RMBEXCHANGETYPE kind) {
    constexpr float beside = 0.73f, centred = 0.5f, titleBelowTop = 44, textMargin = 60;
    constexpr float hintBelow = 24;
    // Set before the rest, as getLeftDui() and refreshData() go by it; with the default kind the
    // tree would count 0 purchases and hide its confirm button.
    kind_ = kind;
    const bool tree = kind == EXCHANGE_MONEYTREE;
    frame_ = addFrame(this, tree ? "ui/dialog/bg_zcs.png" : frame);
    const engine::Size size = frame_->contentSize();
    const auto& look = looks[kind];
    addText(frame_, look.title ? gameText(look.title) : models().getErrorCodeInfo(coinsShort),
            {size.width / 2, size.height - titleBelowTop}, look::heading.wrapped(size.width - textMargin));
    text_ = addText(frame_, "", {size.width / 2, size.height * (tree ? 0.68f : 0.55f)},
                    {22, {}, size.width - 2 * textMargin});
    if (look.confirm)
        confirm_ = addFrameButton(frame_, look.confirm, tree ? centred : beside, [this] { doExchange(); });
    // The tree has no cancel button and is left by a touch beside the frame, so cancel_ stays null
    // there. The others put it at 0.27 of the width, opposite confirm at 0.73, or in the middle if
    // they have no confirm.
    if (!tree)
        cancel_ =
            addFrameButton(frame_, cancelPicture, look.confirm ? 1 - beside : centred, [this] { dismiss(); });
    if (tree) {
        addText(frame_, gameText("EXCHANGE_LEAVE"), {size.width / 2, -hintBelow}, look::quiet);
        const int purchases = getLeftDui();
        confirm_->setVisible(purchases > 0);
        if (purchases > 0 && models().getVIP()->getMoneyTreeAllConfig()) addBundleChoice(purchases);
    }
    refreshData();
    onReply<MessageId::RmbBuyEnergyAck>(this, &QXRMBExchangeLayer::answered);
    onReply<MessageId::ObjectPropUpdate>(this, &QXRMBExchangeLayer::playerChanged);
    // A second tap would pay the next price for what the first one may have bought.
    onUnanswered(this, {MessageId::RmbBuyEnergyAck}, &QXRMBExchangeLayer::dismiss);
    return true;
}

void QXRMBExchangeLayer::addBundleChoice(int purchases) {
    constexpr engine::Vec2 tickAt{170, 185}, textAt{204, 185};
    tick_ = addButton(frame_, {"ui/vip/goubg.png", tickAt}, [this] { tickBundle(); });
    tick_->setHandlerPriority(priority);
    bundleText_ = addText(frame_, gameText("EXCHANGE_INFO_MONEY2", {purchases}), textAt,
                          {20, qxColor(QX_COLOR_ORANGE)});
    bundleText_->setAnchor({0, 0.5f});
}

void QXRMBExchangeLayer::rmbExchangeLayer(engine::Node* parent) {
    if (isOpenOrTell(Feature::treasury))
        parent->addChild(create(EXCHANGE_RMB), exchangeDepth);
    else  // after what the servers' answer had to say
        engine::scheduler().post([] { popTip(models().getErrorCodeInfo(currencyClosed)); });
}

// Replies may come before the first scene.
void QXRMBExchangeLayer::open(RMBEXCHANGETYPE kind) {
    engine::Scene* scene = engine::director().runningScene();
    if (!scene) return;
    kind == EXCHANGE_RMB ? rmbExchangeLayer(scene) : scene->addChild(create(kind), exchangeDepth);
}

namespace {

struct Purse {
    int attribute;
    RMBEXCHANGETYPE whenEmpty;
};

Purse purseOf(Currency currency) {
    switch (currency) {
        case Currency::coins:
            return {ACTOR_PROP_COINS, EXCHANGE_MONEY};
        case Currency::ingots:
            return {ACTOR_PROP_RMB, EXCHANGE_RMB};
    }
    return {};
}

}  // namespace

// Only compares and takes nothing off, so after true the caller still has to send its order. With
// 50 ingots and a price of 80 it opens the EXCHANGE_RMB notice and gives false; with exactly 80 it
// gives true.
bool canPay(Currency currency, int64_t price) {
    const Purse purse = purseOf(currency);
    if (attribute(purse.attribute) >= price) return true;
    QXRMBExchangeLayer::open(purse.whenEmpty);
    return false;
}

void offerEnergy(const std::string& otherwise) {
    // With the treasury open the panel comes up even when 0 purchases are left, since it then has
    // its own text about the VIP level. With both against it, the caller's text is shown instead.
    const bool offered = isOpen(Feature::treasury) || ExchangePrices::energyPurchasesLeft() > 0;
    offered ? QXRMBExchangeLayer::open(EXCHANGE_ENERGY) : popTip(otherwise);
}

// Kinds other than energy and the tree give 0, which means that nothing is counted for them, not
// that they are sold out.
int QXRMBExchangeLayer::getLeftDui() const {
    if (kind_ == EXCHANGE_ENERGY) return ExchangePrices::energyPurchasesLeft();
    if (kind_ != EXCHANGE_MONEYTREE) return 0;
    return buysBundle_ ? bundle_.times : prices_.coinPurchasesLeft();
}

void QXRMBExchangeLayer::refreshData() {
    if (!prices_.known()) return;
    switch (kind_) {
        case EXCHANGE_ENERGY:
            return offerEnergy();
        case EXCHANGE_MONEYTREE:
            return offerCoins();
        case EXCHANGE_CARDPKG:
            return text_->setText(
                gameText("EXCHANGE_INFO_GETCARDPKG", {prices_.bagSlotsGained(), prices_.bagSlots()}));
        case EXCHANGE_MONEY:
            return text_->setText(gameText("EXCHANGE_INFO_GOTOMONEYTREE"));
        case EXCHANGE_RMB:
            return text_->setText(gameText("EXCHANGE_INFO_RMB"));
    }
}

void QXRMBExchangeLayer::offerEnergy() {
    if (getLeftDui() <= 0) {
        confirm_->setVisible(false);
        cancel_->setPosition({frame_->contentSize().width / 2, cancel_->position().y});
        return text_->setText(
            gameText(hasHighestVip() ? "TIP_VIP_HIGHEST_FOR_BUY_ENERGY" : "TIP_UPGRADE_VIP_FOR_BUY_ENERGY"));
    }
    const int price = prices_.energy();
    // A negative price means that there is none to offer. Confirm stays visible then, and
    // doExchange() turns the tap away.
    text_->setText(price < 0 ? gameText("EXCHANGE_INFO_ENERGYINVALID", {ExchangePrices::energyBoughtToday()})
                             : gameText("EXCHANGE_INFO_ENERGY", {price}));
}

void QXRMBExchangeLayer::offerCoins() {
    if (prices_.coinPurchasesLeft() < 1) return tellSoldOut();
    // Set anew each time, because a free purchase shown before has left the text green.
    text_->setColour(qxColor(QX_COLOR_ORANGE));
    // Worked out again at each refresh, since a purchase changes both the next price and the
    // ingots left to pay it.
    if (buysBundle_) bundle_ = prices_.coinBundle();
    if (bundle_.times < 1) setBundle(false);  // the last one took too many ingots for another
    if (buysBundle_) {
        bundleText_->setText(gameText("EXCHANGE_INFO_MONEY2", {bundle_.times}));
        return text_->setText(gameText("EXCHANGE_INFO_MONEY", {bundle_.price, bundle_.coins}));
    }
    const int price = prices_.coins(), gained = prices_.coinsGained();
    if (price < 1) text_->setColour(qxColor(QX_COLOR_GREEN));
    text_->setText(price < 1 ? gameText("EXCHANGE_INFO_MONEY_FREE", {gained})
                             : gameText("EXCHANGE_INFO_MONEY", {price, gained}));
}

void QXRMBExchangeLayer::tellSoldOut() {
    // tick_ and bundleText_ are null when init() offered no bundle.
    for (engine::Node* choice : std::initializer_list<engine::Node*>{confirm_, tick_, bundleText_})
        if (choice) choice->setVisible(false);
    const bool canRise = isOpen(Feature::treasury);
    text_->setText(hasHighestVip() ? gameText("TIP_VIP_HIGHEST_FOR_BUY_MONEY")
                   : canRise       ? gameText("TIP_UPGRADE_VIP_FOR_BUY_ENERGY")
                                   : models().getErrorCodeInfo(soldOut));
}

void QXRMBExchangeLayer::tickBundle() {
    engine::touches().cancelOthers();  // what they hold may be for another price then
    if (!buysBundle_) {
        // Ticking is checked, unticking is not. If the bundle is empty and its price is above the
        // ingots at hand, the notice opens and the box stays empty. If it is empty for another
        // reason, say 0 times at price 0, the box is set first and offerCoins() clears it again.
        const ExchangePrices::Bundle bundle = prices_.coinBundle();
        const bool empty = bundle.times < 1 || bundle.price < 1 || bundle.coins < 1;
        if (empty && bundle.price > ingots()) return addChild(create(EXCHANGE_RMB), exchangeDepth);
    }
    setBundle(!buysBundle_);
    refreshData();
}

void QXRMBExchangeLayer::setBundle(bool buys) {
    buysBundle_ = buys;
    tick_->setBackGroudImage(buys ? "ui/vip/gou.png" : "ui/vip/goubg.png");
}

void QXRMBExchangeLayer::doExchange() {
    switch (kind_) {
        case EXCHANGE_ENERGY:
            // It may have filled up while the window was open, also by an order whose answer came late.
            if (isEnergyFull()) {
                popTip(gameText("TIP_ENERGY_FULL"));
                return removeFromParent();
            }
            // A price of 0 is refused here, unlike in the tree, where it means a free purchase:
            // there ingots() < 0 is false and the order goes out.
            if (prices_.energy() < 1) return refused();
            // The notice becomes a child of this panel, so closing it leads back here.
            return ingots() < prices_.energy() ? rmbExchangeLayer(this) : send();
        case EXCHANGE_MONEYTREE:
            return ingots() < prices_.coins() ? rmbExchangeLayer(this) : send();
        case EXCHANGE_CARDPKG:
            return ingots() < prices_.bagSlots() ? addChild(create(EXCHANGE_RMB), exchangeDepth) : send();
        case EXCHANGE_MONEY:
            // The tree is added while this panel still has a parent; after removeFromParent()
            // there would be none to ask.
            parent()->addChild(create(EXCHANGE_MONEYTREE), exchangeDepth);
            return removeFromParent();
        case EXCHANGE_RMB:
            return;
    }
}

void QXRMBExchangeLayer::send() {
    RmbBuyEnergyReq request;
    request.set_ltype(kind_);
    if (buysBundle_) request.set_lbuycount(bundle_.times);
    // The gain is noted only if the message went out, and as it was offered at that moment,
    // because the prices move on with the purchase. Kinds other than the tree note a number too,
    // which merely marks their order as open.
    if (sendMessage(MessageId::RmbBuyEnergyReq, &request))
        coinsDue_ = buysBundle_ ? bundle_.coins : prices_.coinsGained();
}

void QXRMBExchangeLayer::answered(const RmbBuyEnergyAck& answer) {
    // Taken and cleared in one step: an answer that this panel is not waiting for, or a second one
    // to the same order, finds nothing and is ignored. A noted 0 still counts as an order, hence
    // the optional.
    const auto coins = std::exchange(coinsDue_, std::nullopt);
    if (!coins) return;
    if (!succeeded(answer)) return refused();
    tellGain(*coins);
    refreshData();
    if (kind_ == EXCHANGE_ENERGY) {
        EnergyRevertTickReq clock;
        clock.set_ltype(1);
        sendMessage(MessageId::EnergyRevertTickReq, &clock);
    }
    if (kind_ != EXCHANGE_MONEYTREE) removeFromParent();
}

void QXRMBExchangeLayer::playerChanged(const ObjectPropUpdate&) {
    refreshData();
    if (bundleText_ && !buysBundle_) bundleText_->setText(gameText("EXCHANGE_INFO_MONEY2", {getLeftDui()}));
}

void QXRMBExchangeLayer::tellGain(int coins) {
    constexpr engine::Vec2 prizesAt{512, 484};
    effects().beginGetPrize(prizesAt.x, prizesAt.y);
    if (kind_ == EXCHANGE_ENERGY) effects().addGetPrize(gameText("TIP_AP_FULL"));
    if (kind_ == EXCHANGE_CARDPKG) {
        const int level = attribute(ACTOR_PROP_LEVEL);
        effects().addGetPrize(gameText("TIP_CARDPKG_EX", {models().getCurPackages(CONTAINER_CARD, level)}));
    }
    if (kind_ == EXCHANGE_MONEYTREE) effects().addGetPrizeMoney(coins);
    effects().endGetPrize();
    if (kind_ == EXCHANGE_MONEYTREE) effects().addEffect(QXGetMoneyEffectLayer::create());
}

// Closes the panel in each case, but only energy and bag room give a reason first.
void QXRMBExchangeLayer::refused() {
    if (kind_ == EXCHANGE_ENERGY)
        popTip(gameText("EXCHANGE_INFO_ENERGYINVALID", {ExchangePrices::energyBoughtToday()}));
    if (kind_ == EXCHANGE_CARDPKG) popTip(gameText("TIP_CARDPKG_MAX"));
    removeFromParent();
}

void QXRMBExchangeLayer::dismiss() {
    // The parent may hold the last other reference; this one keeps the panel alive to the end of
    // the method. Only dismiss() posts the notice: a panel that closes after a purchase or a
    // refusal does not send it.
    const engine::Ref<Node> held = this;
    removeFromParent();
    engine::notices().post("QXRMBExchangeLayerCancel");
}

void QXRMBExchangeLayer::touchEnded(engine::Touch* touch) {
    // What matters is where the touch ends: one that begins on the frame and is released beside it
    // closes the panel too.
    if (!frame_->worldBox().contains(touch->location())) dismiss();
}

void QXRMBExchangeLayer::onLeave() {
    // Coins that have not begun to fall belong to this panel.
    if (kind_ == EXCHANGE_MONEYTREE) effects().removeEffect(EFFECT_COINS, false);
    Layer::onLeave();
}

bool QXVipUpgradeLayer::init(const std::string& text) {
    constexpr float raised = 10, lineHeight = 36;
    engine::Node* box = addFrame(this, frame);
    // This point lies 36 above the middle of the box. Alone, the heading stands there; with a text
    // it rises to 46 and the text comes at 10, so that the two rows are one lineHeight apart.
    const engine::Vec2 centre = engine::Rect({}, box->contentSize()).centre() + engine::Vec2{0, lineHeight};
    addText(box, gameText("TIP_VIP_INVALID"), centre + engine::Vec2{0, text.empty() ? 0 : raised}, {24});
    if (!text.empty()) addText(box, text, centre - engine::Vec2{0, lineHeight - raised}, {24});
    addFrameButton(box, cancelPicture, 0.5f, [this] { removeFromParent(); });
    return true;
}
