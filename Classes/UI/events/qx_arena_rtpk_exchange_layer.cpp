/*
 * Shows the shop's offers from a configuration table, four to a page, and buys them with honour.
 * Entering the layer asks the servers for the player's data, and honourTold keeps the honour for
 * the check in exchange and shows it. A purchase is remembered in pending_ until exchanged
 * receives the answer, shows the gains and asks for the data again. Honour is never reckoned here,
 * only taken from the servers.
 */
#include "Classes/UI/events/qx_arena_rtpk_exchange_layer.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_page_layer.h"
#include "Classes/UI/components/qx_touch_able_sprite.h"
#include "Classes/UI/effects/qx_effect_manager.h"
#include "Classes/UI/icons/name_plate.h"
#include "Classes/UI/icons/qx_model_icon.h"
#include "Classes/config/json_config.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/send.h"
#include "Classes/proto/PseudoInstantPVP.pb.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/text.h"

using namespace engine;

namespace {

constexpr size_t columns = 4;

}  // namespace

// Only the first pair in the item cell is used, as item and count. An empty cell leaves both at 0,
// and an item of 0 makes addOffer leave out the texts and exchanged the gains.
QXArenaRTPKExchangeLayer::Offer QXArenaRTPKExchangeLayer::read(const Json::Value& row) {
    Offer offer{cellNumber(row, "id"), 0, 0, cellNumber(row, "price"), cellText(row, "desc")};
    const auto items = readGroups(cellText(row, "item"), 2);
    if (items.empty()) return offer;
    offer.item = items[0][0];
    offer.count = items[0][1];
    return offer;
}

bool QXArenaRTPKExchangeLayer::init() {
    constexpr Size page = {1024, 560};
    constexpr Vec2 pagesAt = {0, 80}, dotsAt = {512, 40};
    QXBlockTouchLayer::init();
    addBackdrop(this, "ui/public/bg2");
    addSides(this, "MainCity");
    addTitle(this, gameText("DUELS_SHOP"));
    addCloseButton(this);
    addBackButton(this, [this] { removeFromParent(); });
    honourText_ = addText(this, {}, {512, 664}, look::heading);

    const Json::Value& rows = JsonConfig::instance()->readJsonConfig("real_time_pvp_shop", true);
    QXPageLayer* pages = QXPageLayer::create(page.width, page.height);
    pages->setPosition(pagesAt);
    pages->setSwipesFirst();
    addChild(pages);
    // Nine rows make pages of 4, 4 and 1; the smaller bound in the inner loop ends the last page
    // at the end of the table.
    for (size_t first = 0; first < rows.size(); first += columns) {
        QXPageEntityLayer* one = QXPageEntityLayer::create();
        for (size_t i = first; i < std::min<size_t>(first + columns, rows.size()); ++i)
            addOffer(one, i - first, read(tableRow(rows, static_cast<int>(i))));
        pages->addPage(one);
    }
    // The dots are placed relative to the pages, so the pages' own position is taken off: (512,
    // 40) becomes (512, -40).
    pages->showDots(dotsAt - pagesAt, 50);
    onReply<MessageId::PlayerPseudoInstantPVPData>(this, &QXArenaRTPKExchangeLayer::honourTold);
    onReply<MessageId::PseudoInstantPVPHonourExchangeAck>(this, &QXArenaRTPKExchangeLayer::exchanged);
    return true;
}

void QXArenaRTPKExchangeLayer::onEnter() {
    QXBlockTouchLayer::onEnter();
    // Asked on each entry and not in init, so the honour is also fresh when the layer comes back
    // into the scene.
    sendMessage(MessageId::AskDuel);
}

void QXArenaRTPKExchangeLayer::addOffer(Node* page, size_t column, const Offer& offer) {
    constexpr float first = 143, apart = 246, room = 200;
    constexpr Size size = {232, 440};
    // The four columns have their middles at 143, 389, 635 and 881.
    const float x = first + apart * static_cast<float>(column), middle = size.width / 2;
    Node* panel = addPanel(page, {x, 290}, size);
    if (offer.item > 0) {
        const std::string name = withCount(QXModelIcon::getName(offer.item), offer.count);
        shrinkToFit(addText(panel, name, {middle, 398}, look::heading.sized(22)), room);
        addIcon(panel, offer.item, {middle, 296}, 1.3f);
        addText(panel, offer.about, {middle, 194}, look::quiet.wrapped(room));
        addText(panel, gameText("PVP_TXT_HONOR") + ": " + std::to_string(offer.price), {middle, 130},
                look::body.coloured(look::golden));
    }
    // The offer is copied into the button, since the one passed in is a temporary of the loop in
    // init.
    addButton(panel, {"ui/arena/rtpk/duihuan.png", {middle, 64}}, [this, offer] { exchange(offer); });
}

// One at a time: the answer does not tell which.
void QXArenaRTPKExchangeLayer::exchange(const Offer& offer) {
    constexpr int noHonour = 1200;
    if (QXNet::instance()->isWaitTheMsg(MessageId::PseudoInstantPVPHonourExchangeAck)) return;
    // Until the honour is known there is nothing to compare the price with, so this tap only asks
    // for it and buys nothing.
    if (!honour_) return void(sendMessage(MessageId::AskDuel));
    // Honour equal to the price is enough: 100 buys an offer at 100.
    if (*honour_ < offer.price) return popTip(models().getErrorCodeInfo(noHonour));
    PseudoInstantPVPHonourExchange request;
    request.set_id(offer.id);
    // Remembered only if the request went out, so pending_ does not name a purchase that was never
    // asked for.
    if (sendMessage(MessageId::PseudoInstantPVPHonourExchange, &request)) pending_ = offer;
}

void QXArenaRTPKExchangeLayer::honourTold(const PlayerPseudoInstantPVPData& data) {
    honour_ = data.honour();
    honourText_->setText(gameText("UI_0065") + gameText("PVP_TXT_HONOR") + ": " +
                         std::to_string(data.honour()));
}

void QXArenaRTPKExchangeLayer::exchanged(const PseudoInstantPVPHonourExchangeAck& answer) {
    constexpr Vec2 gainsAt = {512, 384};
    // Emptied whatever the result, so a refused purchase cannot show up as the gain of a later
    // answer.
    const Offer bought = std::exchange(pending_, {});
    // Stands before the check of the result, so the honour shown is brought up to date after a
    // refusal too.
    sendMessage(MessageId::AskDuel);
    if (!raiseResultCode(answer.rescode()) || bought.item <= 0) return;
    effects().beginGetPrize(gainsAt.x, gainsAt.y);
    effects().addGetPrizeItem(QXModelIcon::getName(bought.item), bought.count);
    effects().endGetPrize();
}
