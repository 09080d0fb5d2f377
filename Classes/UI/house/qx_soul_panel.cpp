/*
 * Draws the merchant's page from the last good answer, kept in list_, and trades with the server
 * by messages. Entering the page asks for the list; the answer starts the clock and redraws the
 * offers, and when the time runs out the list is asked for again. A click on an offer goes through
 * choose and perhaps a question to buy, whose answer marks the offer as sold in list_ without
 * fetching a new list. A refresh that the player asks for replaces list_ too, but leaves the clock
 * alone.
 */
#include "Classes/UI/house/qx_soul_panel.h"

#include <algorithm>

#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_page_layer.h"
#include "Classes/UI/components/qx_touch_able_sprite.h"
#include "Classes/UI/dialog/qx_rmb_exchange_layer.h"
#include "Classes/UI/dialog/qx_yes_no_dialogs.h"
#include "Classes/UI/icons/qx_model_icon.h"
#include "Classes/UI/mainlayer/main_layer.h"
#include "Classes/config/client_config.h"
#include "Classes/config/json_config.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/vip.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/send.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/util/amount_text.h"
#include "Classes/util/clock_text.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/text.h"

using namespace engine;

namespace {

constexpr int token = 3071, offers = 6;
enum Status { onSale = 1, sold };
enum Price { generalPoints, ingots };

std::string picture(const char* name) { return sharedFile(commonGroup, name); }

// 0: not in the merchant's books, and not for sale.
int priceOf(const SecretStoreItemInfo& offer) {
    // The first row with the item's id decides, and its price is for one piece: 30 each for 5
    // pieces gives 150. A negative result becomes 0, thus not for sale.
    for (const Json::Value& row : JsonConfig::instance()->readJsonConfig("herosoul_shop", true))
        if (cellNumber(row, "item_id") == offer.nid())
            return std::max(cellNumber(row, "item_price") * offer.nnum(), 0);
    return 0;
}

}  // namespace

bool QXSoulPanel::init() {
    constexpr float numbersY = 640;
    addPage(this, gameText("SOUL_SHOP"));
    addBackButton(this, goHome);
    addGallery();
    addPanel(this, {684, numbersY}, {600, 62});
    addPicture(this, {picture("hun.png").c_str(), {414, numbersY}});
    points_ = addLeftText(this, {}, {440, numbersY}, look::heading);
    addLeftText(this, gameText("SOUL_SHOP_NEXT"), {726, numbersY}, look::quiet);
    time_ = addLeftText(this, {}, {862, numbersY}, look::heading);
    // A node of its own, so that showOffers can clear the offers without touching the rest of the
    // page.
    offers_ = Node::create();
    addChild(offers_);
    refreshes_ = addLeftText(this, {}, {400, 94}, look::quiet);
    tokens_ = addLeftText(this, {}, {400, 62}, look::quiet);
    addButton(this, {picture("quhuoqu.png").c_str(), {200, 78}},
              [] { openOrTell(screens::breakUpGenerals); });
    addButton(this, {picture("refresh.png").c_str(), {900, 78}}, [this] { askForOthers(); });
    onReply<MessageId::SecretStoreList>(this, &QXSoulPanel::listArrived);
    onReply<MessageId::SecretStoreRefreshed>(this, &QXSoulPanel::othersArrived);
    onReply<MessageId::SecretStoreBuyAck>(this, &QXSoulPanel::bought);
    onReply<MessageId::ObjectPropUpdate>(this, &QXSoulPanel::playerChanged);
    schedule("second", 1, [this](float) { secondUpdate(); });
    // The remainder leads from the last page back to the first: with six pages, page 5 is followed
    // by 6 % 6 = 0.
    schedule("gallery", 5, [this](float) {
        gallery_->moveToPage((gallery_->getCurPage() + 1) % gallery_->getTotalPageNum());
    });
    return true;
}

void QXSoulPanel::onEnter() {
    Layer::onEnter();
    MainLayer::m_bjianghun = false;
    showNumbers();
    ask();
}

void QXSoulPanel::addGallery() {
    constexpr int pictures = 6;
    constexpr Size size = {330, 462};
    addPanel(this, {200, 402}, {348, 526});
    gallery_ = QXPageLayer::create(size.width, size.height);
    gallery_->setPosition({35, 188});
    for (int i = 0; i < pictures; ++i) {
        QXPageEntityLayer* page = QXPageEntityLayer::create();
        page->setContentSize(size);
        const std::string card = picture(("card-lunbo_" + std::to_string(i) + ".jpg").c_str());
        addPicture(page, {card.c_str(), Rect({}, size).centre()});
        gallery_->addPage(page);
    }
    gallery_->setPagePointCursor(picture("dian_2.png"), picture("dian_1.png"), {165, -22}, 40);
    addChild(gallery_);
}

// Allowed by the VIP data, less those the last answer counts as used: 5 and 3 leave 2. More used
// than allowed gives 0, which askForOthers tests for.
int QXSoulPanel::refreshesLeft() const {
    return std::max(models().getVIP()->getRefreshTimeConfig() - list_.nrefreshcount(), 0);
}

void QXSoulPanel::showNumbers() {
    constexpr float pointsRoom = 274;
    points_->setText(gameText("GENERALPOINT") + ": " + amountText(attribute(ACTOR_PROP_CARD_POINTS)));
    shrinkToFit(points_, pointsRoom);
    refreshes_->setText(gameText("SOUL_SHOP_LEFT", {refreshesLeft()}));
    tokens_->setText(gameText("SOUL_SHOP_TOKENS", {models().getItemModelCountsByModelID(token)}));
}

void QXSoulPanel::showOffers() {
    // Everything is built anew, so neither a sold mark nor a new list needs an update of single
    // panels. Offers beyond the sixth are not drawn.
    offers_->removeAllChildren();
    for (int place = 0; place < std::min(list_.items_size(), offers); ++place)
        addOffer(list_.items(place), place);
    showNumbers();
}

void QXSoulPanel::addOffer(const SecretStoreItemInfo& offer, int place) {
    constexpr Vec2 first = {532, 524}, step = {304, -158}, iconAt = {54, 96}, nameAt = {104, 116},
                   priceIconAt = {120, 84}, buttonAt = {204, 38}, countAt = {54, 34};
    constexpr Size size = {294, 148};
    // Two columns, filled row by row: place 3 is column 1 of row 1, at x 532 + 304 = 836 and y 524
    // - 158 = 366.
    const Vec2 at =
        first + Vec2{step.x * static_cast<float>(place % 2), step.y * static_cast<float>(place / 2)};
    Node* panel = addPanel(offers_, at, size);
    const int price = priceOf(offer);
    // The empty panel stays, so the other offers keep their places.
    if (price == 0) return;
    addIcon(panel, offer.nid(), iconAt);
    addText(panel, "x" + std::to_string(offer.nnum()), countAt, look::body);
    shrinkToFit(addLeftText(panel, QXModelIcon::getName(offer.nid()), nameAt, look::heading.sized(20)), 178);
    addPicture(panel, {picture(offer.ntype() == ingots ? "yuanbao.png" : "hun.png").c_str(), priceIconAt});
    addLeftText(panel, std::to_string(price), priceIconAt + Vec2{26, 0}, look::body.sized(22));
    // Any status but sold gets the button. Its callback holds a copy of the offer, so it does not
    // depend on list_ staying as it is.
    if (offer.nstatus() == sold)
        addPicture(panel, {picture("yiduihuan.png").c_str(), buttonAt});
    else
        addButton(panel, {picture("duihuan.png").c_str(), buttonAt},
                  [this, offer, price] { choose(offer, price); });
}

void QXSoulPanel::ask() {
    SecretStoreReq request;
    request.set_reqtype(1);
    sendMessage(MessageId::ListSecretStore, &request);
}

void QXSoulPanel::secondUpdate() {
    if (!clock_) return;
    const int left = std::max(clock_->left(), 0);
    time_->setText(longClockText(left));
    if (left > 0) return;
    clock_.reset();  // until the answer tells the next end
    // The clock is gone by now, so the next ticks do not send the same request every second.
    ask();
}

// Enough points are spent without a question, ingots after one. Too few points lead to the screen
// where generals are broken up, if the player agrees, and nothing is bought.
void QXSoulPanel::choose(const SecretStoreItemInfo& offer, int price) {
    if (offer.ntype() == generalPoints) {
        if (attribute(ACTOR_PROP_CARD_POINTS) >= price) return buy(offer.nindex());
        QXYesNoDialog::ask(this, gameText("UI_DIALOG_WUJIANGDIAN_NOENOUGH_TITLE"), [](bool yes) {
            if (yes) openOrTell(screens::breakUpGenerals);
        });
        return;
    }
    if (!canPay(Currency::ingots, price)) return;
    // Kept in question_ so that take can close it when a new list comes: the index it holds could
    // then belong to another offer.
    question_ = QXYesNoDialog::ask(this, gameText("UI_DIALOG_YUANBAO_GOUMAI_TITLE", {price}),
                                   [this, index = offer.nindex()](bool yes) {
                                       if (yes) buy(index);
                                   });
}

void QXSoulPanel::buy(int index) {
    // One purchase at a time: bought_ has room for one index, and the answer is matched with that
    // alone.
    if (QXNet::instance()->isWaitTheMsg(MessageId::SecretStoreBuyAck)) return;
    bought_ = index;
    SecretStoreBuyReq request;
    request.set_id(index);
    sendMessage(MessageId::SecretStoreBuyReq, &request);
}

void QXSoulPanel::askForOthers() {
    constexpr int noneLeft = 61;
    // The order matters: without refreshes left it ends here, a token in hand is used without a
    // question, and ingots come last, after a yes. The request is the same for both.
    if (refreshesLeft() == 0) return popTip(models().getErrorCodeInfo(noneLeft));
    if (models().getItemModelCountsByModelID(token) > 0) return bringOthers();
    constexpr int usualPrice = 20;
    const int price = clientConfigNumber(priceRules, "GetRMBCostRefreshSecretStore", usualPrice);
    QXYesNoDialog::ask(this, gameText("UI_DIALOG_SHUAXINLING_NOENOUGH_TITLE", {price}),
                       [this, price](bool yes) {
                           if (yes && canPay(Currency::ingots, price)) bringOthers();
                       });
}

void QXSoulPanel::bringOthers() {
    if (QXNet::instance()->isWaitTheMsg(MessageId::SecretStoreRefreshed)) return;
    SecretStoreReq request;
    request.set_reqtype(1);
    sendMessage(MessageId::RefreshSecretStore, &request);
}

void QXSoulPanel::take(const SecretStoreAck& answer) {
    // A refusal leaves the old list, the drawn offers and an open question as they are.
    if (!raiseResultCode(answer.rescode())) return;
    // Something else stands in its place now.
    if (question_) question_->removeFromParent();
    list_ = answer;
    showOffers();
}

// Only this one tells when he leaves.
void QXSoulPanel::listArrived(const SecretStoreAck& answer) {
    // At least one second, even if the answer says 0, so that secondUpdate does not ask again
    // without a pause. A refused answer does not set the clock.
    if (succeeded(answer)) clock_ = Countdown(std::max(answer.nrefreshcd(), 1));
    take(answer);
}

void QXSoulPanel::othersArrived(const SecretStoreAck& answer) { take(answer); }

void QXSoulPanel::bought(const SecretStoreBuyAck& answer) {
    // Emptied before the checks, so a refused purchase leaves no index behind for a later answer.
    const std::optional<int> index = std::exchange(bought_, std::nullopt);
    if (!raiseResultCode(answer.rescode()) || !index) return;
    for (SecretStoreItemInfo& offer : *list_.mutable_items())
        if (offer.nindex() == *index) offer.set_nstatus(sold);
    showOffers();
}
