/*
 * Sells spare generals for coins in two steps. The first view holds a picker that takes only cards
 * passing isSpare, and draws the sums anew whenever the ticks or the player's properties change.
 * Its button lays the second view over it with a copy of the ticked ids. That one refreshes its
 * list, asks once more if precious cards are among it, sends the request, and returns to the house
 * once the answer's result code passes.
 */
#include "Classes/UI/house/card_home_choose_view.h"

#include <algorithm>

#include "Classes/UI/card/card_nums.h"
#include "Classes/UI/card/card_picker.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/dialog/qx_yes_no_dialogs.h"
#include "Classes/UI/house/card_prices.h"
#include "Classes/UI/house/wjw_public.h"
#include "Classes/model/equip_model.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/send.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/util/amount_text.h"
#include "Classes/util/qx_sig_slot.h"

using namespace engine;

namespace {

constexpr int preciousSale = 5, overChoice = 20;

// A card in use is no spare, nor is one that a piece of equipment names as its bearer by database
// id. Both views filter by this same test.
bool isSpare(const CardModel& card) {
    const auto& pieces = models().getEquipModel();
    return card.getFightFlag() == CardModel::free &&
           std::none_of(pieces.begin(), pieces.end(),
                        [&](const auto& piece) { return piece.second->getCardDBId() == card.getDBId(); });
}

int worthOf(const std::vector<int>& ids) {
    int worth = 0;
    // Ids whose card is no longer in the models are passed over and add nothing.
    for (const int id : ids)
        if (const CardModel* card = models().getCardModelByDBID(id)) worth += salePrice(*card);
    return worth;
}

void addSums(Node* sums, const std::vector<int>& ids, Vec2 at) {
    constexpr float between = 32, coinsRoom = 232;
    addLeftText(sums, gameText("HOUSE_TICKED", {static_cast<int>(ids.size())}), at, look::body);
    addPicture(sums, {"ui/public/tongqian.png", at + Vec2{18, -between - 6}});
    addLeftText(sums, "+" + amountText(worthOf(ids)), at + Vec2{46, -between - 6}, look::good.sized(26));
    shrinkToFit(addLeftText(sums, gameText("HOUSE_COINS", {attribute(ACTOR_PROP_COINS)}),
                            at + Vec2{190, -between - 6}, look::quiet),
                coinsRoom);
    // With a count of 0 the whole line is left out.
    if (const int precious = countPrecious(models().getMapCardModel(), ids, preciousSale))
        addLeftText(sums, gameText("HOUSE_PRECIOUS", {precious}), at + Vec2{0, -2.4f * between}, look::bad);
}

}  // namespace

bool CardHomeChooseView::init() {
    addPage(this, gameText("SELL_TITLE"));
    addBackButton(this, [] { goBackTo(screens::generalsHouse); });
    CardNums* numbers = CardNums::create();
    numbers->setPosition({376, 640});
    addChild(numbers);
    sums_ = Node::create();
    addChild(sums_);
    cards_ = CardPicker::create(isSpare);
    addChild(cards_);
    cards_->setEmptyPicture("ui/wujiangwu/mycs.png");
    cards_->onTicked([this](const std::vector<int>& ids) { showWorth(ids); });
    addButton(this, {"ui/wujiangwu/sale_btn.png", {512, 90}}, [this] { confirm(); });
    onReply<MessageId::ObjectPropUpdate>(this, &CardHomeChooseView::playerChanged);
    return true;
}

void CardHomeChooseView::playerChanged(const ObjectPropUpdate&) { showWorth(cards_->ticked()); }

void CardHomeChooseView::showWorth(const std::vector<int>& ids) {
    // addSums only adds nodes, so the old ones have to go first or the texts would pile up.
    sums_->removeAllChildren();
    addSums(sums_, ids, {356, 570});
}

void CardHomeChooseView::confirm() {
    if (cards_->ticked().empty()) return popTip(gameText("CHOOSE_HERO_FIRST"));
    addChild(CardHomeSellView::create(cards_->ticked()), overChoice);
}

bool CardHomeSellView::init(std::vector<int> ids) {
    ChosenCardsLayer::init(gameText("SELL_TITLE"), "ui/wujiangwu/sale_btn.png", std::move(ids));
    addText(this, gameText("UI_0053"), {512, 620}, look::heading);
    onReply<MessageId::SaleGoodsAck>(this, &CardHomeSellView::sold);
    return true;
}

bool CardHomeSellView::offers(const CardModel& card) const { return isSpare(card); }

void CardHomeSellView::showSums(Node* sums) { addSums(sums, ids(), {330, 250}); }

void CardHomeSellView::confirm() {
    // The list is refreshed before it is read, so that the empty check, the precious count and the
    // sale all work on the same ids.
    refresh();
    if (ids().empty()) {
        popTip(gameText("CHOOSE_HERO_FIRST"));
        return removeFromParent();
    }
    if (countPrecious(models().getMapCardModel(), ids(), preciousSale) == 0) return sellGoods();
    QXYesNoDialog::ask(
        this, askingFor(gameText("TIP_FIVE_STAR_CARD_SELL"), models().getMapCardModel(), ids(), preciousSale),
        [this](bool yes) {
            if (yes) sellGoods();
        });
}

void CardHomeSellView::sellGoods() {
    // The yes may come well after the question was put, so the list is checked again. While an
    // answer is still awaited nothing more is sent, which keeps a second tap from asking for the
    // same sale twice.
    if (ids().empty() || QXNet::instance()->isWaitTheMsg(MessageId::SaleGoodsAck)) return;
    // Reckoned before the request goes out, while the cards are still in the models: worthOf skips
    // missing ones, so after the sale it would find nothing to count. sold() hands this sum on to
    // the house.
    worth_ = worthOf(ids());
    SaleGoodsReq request;
    request.mutable_lgoodsdbid()->Add(ids().begin(), ids().end());
    sendMessage(MessageId::SaleGoodsReq, &request);
}

void CardHomeSellView::sold(const SaleGoodsAck& answer) {
    if (raiseResultCode(answer.rescode())) goBackTo(screens::generalsHouse, {0, worth_});
}
