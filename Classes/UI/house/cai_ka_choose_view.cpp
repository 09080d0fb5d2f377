/*
 * Lets the player break up generals for their parts, either plainly for a share or for ingots to
 * get the whole. The ticks in the card picker are the one record of what is chosen: showParts
 * draws both outcomes from them, ask words the question from them, and send reads them once more
 * when the player has agreed. The servers do the breaking up, and their answer is shown as a
 * prize.
 */
#include "Classes/UI/house/cai_ka_choose_view.h"

#include <algorithm>

#include "Classes/UI/card/card_picker.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/dialog/qx_dialog_tips.h"
#include "Classes/UI/effects/qx_effect_manager.h"
#include "Classes/UI/house/card_prices.h"
#include "Classes/UI/house/wjw_public.h"
#include "Classes/UI/icons/qx_model_icon.h"
#include "Classes/model/owned_goods.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/send.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/util/qx_sig_slot.h"

using namespace engine;

namespace {

bool canBreakUp(const CardModel& card) {
    const int born = card.getInitCardStarLevel();
    // The stars a general was born with count here, not those he has now, so a raised one is
    // judged by his origin. He must also be free and not a manual.
    return card.getFightFlag() == CardModel::free && !card.isManual() && born >= 3 && born <= 5;
}

CardParts partsOf(const std::vector<int>& ids) {
    CardParts all;
    for (const int id : ids)
        if (const CardModel* card = models().getCardModelByDBID(id)) all += partsOf(*card);
    return all;
}

// Two in a row.
void addPiles(Node* parent, const char* title, const CardParts& parts, bool whole, Vec2 at) {
    constexpr Size size = {212, 196};
    constexpr Vec2 first = {34, 136}, step = {100, 52};
    Node* panel = addPanel(parent, at, size);
    addText(panel, gameText(title), {size.width / 2, size.height - 20}, look::heading.sized(19));
    if (parts.piles().empty())
        addText(panel, gameText("BREAK_UP_NOBODY"), {size.width / 2, 90}, look::quiet.wrapped(180));
    int place = 0;
    for (const CardParts::Pile& pile : parts.piles()) {
        // Both panels get the same piles; the plain one cuts each count down to its free share.
        const int count = whole ? pile.count : freeShare(pile.count);
        // Places fill from left to right, then downwards: pile 0 is at (34, 136), pile 1 at (134,
        // 136) and pile 3 at (134, 84). The division by two must stay in whole numbers to give the
        // row.
        const Vec2 corner =
            first + Vec2{step.x * static_cast<float>(place % 2), -step.y * static_cast<float>(place / 2)};
        ++place;
        addIcon(panel, pile.icon, corner, 0.5f);
        shrinkToFit(addLeftText(panel, std::to_string(count), corner + Vec2{25, 0}, look::body.sized(18)),
                    50);
    }
}

}  // namespace

bool CaiKaChooseView::init() {
    addPage(this, gameText("BREAK_UP_TITLE"));
    addBackButton(this, [] { goBackTo(screens::generalsHouse); });
    // The panels have a node of their own, because showParts clears it each time and must not take
    // the buttons or the picker with it.
    parts_ = Node::create();
    addChild(parts_);
    cards_ = CardPicker::create(canBreakUp);
    addChild(cards_);
    cards_->setEmptyPicture("ui/wujiangwu/mycs.png");
    cards_->setFirstOrder(CardOrder::starsUp);
    // This goes by the present stars, so generals with five or more are not ticked together with
    // the rest.
    cards_->setTickedTogether([](const CardModel& card) { return card.getStarLevel() <= 4; });
    cards_->onTicked([this](const std::vector<int>& ids) { showParts(ids); });
    addButton(this, {"ui/wujiangwu/caijie/caijie_0.png", {370, 90}}, [this] { ask(plain); });
    addButton(this, {"ui/wujiangwu/caijie/caijie_1.png", {654, 90}}, [this] { ask(forIngots); });
    onReply<MessageId::ObjectPropUpdate>(this, &CaiKaChooseView::playerChanged);
    onReply<MessageId::SplitCardAck>(this, &CaiKaChooseView::brokenUp);
    return true;
}

void CaiKaChooseView::playerChanged(const ObjectPropUpdate&) { showParts(cards_->ticked()); }

void CaiKaChooseView::showParts(const std::vector<int>& ids) {
    parts_->removeAllChildren();
    const CardParts parts = partsOf(ids);
    addPiles(parts_, "BREAK_UP_PLAIN", parts, false, {460, 560});
    addPiles(parts_, "BREAK_UP_WHOLE", parts, true, {680, 560});
    // The price belongs to the way with ingots and is left out while nobody is ticked.
    if (!ids.empty())
        addText(parts_, gameText("BREAK_UP_PRICE", {parts.price()}), {654, 140}, look::heading.sized(18));
}

void CaiKaChooseView::ask(Way way) {
    constexpr int great = 5;
    const auto& ids = cards_->ticked();
    if (ids.empty()) return popTip(gameText("CHOOSE_HERO_FIRST"));
    // Great generals are counted by their present stars, and a missing card doesn't count. With
    // two of them ticked, a warning naming 2 goes before the usual question; with none, the
    // question stands alone.
    const auto rare = std::count_if(ids.begin(), ids.end(), [](int id) {
        const CardModel* card = models().getCardModelByDBID(id);
        return card && card->getStarLevel() >= great;
    });
    std::string text = rare ? gameText("TXT_CAIJIE_TIPS", {static_cast<int>(rare)}) : "";
    text += way == plain ? gameText("TXT_FREE_CAIJIE_TIPS")
                         : gameText("TXT_FREE_YUANBAO_TIPS", {partsOf(ids).price()});
    text = askingFor(text, models().getMapCardModel(), ids, great);
    // The view may be gone before the player answers, so the dialog holds it weakly and does
    // nothing then.
    QXDialogTips::popTips(text, TipKind::question)
        ->setCloseCallBack([self = Weak<CaiKaChooseView>(this), way](bool ok) {
            if (ok && self) self->send(way);
        });
}

void CaiKaChooseView::send(Way way) {
    const auto& ids = cards_->ticked();
    // The ticks are read anew after the dialog and may have changed meanwhile, so an empty choice
    // is caught again.
    if (ids.empty()) return;
    SplitCardReq request;
    request.mutable_arrcarddbid()->Add(ids.begin(), ids.end());
    // The way is sent as its number, so the values of the enum are part of what the servers
    // understand and can't be changed here alone.
    request.set_ltype(way);
    sendOnce(MessageId::SplitCardReq, &request);
}

// The generals have left the strip by themselves.
void CaiKaChooseView::brokenUp(const SplitCardAck& answer) {
    // After a refusal no prize is shown, and the ticks are not touched here.
    if (!raiseResultCode(answer.rescode())) return;
    // Prizes are gathered between begin and end. Amounts of zero are left out, so the player sees
    // just what he got.
    effects().beginGetPrize(512, 484);
    if (answer.cardpoint() > 0) effects().addGetPrizeItem(gameText("GENERALPOINT"), answer.cardpoint());
    for (const PrizeGoodsInfo& goods : answer.arrgoodsinfo())
        if (goods.ngoodscount() > 0)
            effects().addGetPrizeItem(QXModelIcon::getName(goods.ngoodsid()), goods.ngoodscount());
    if (answer.cardcoin() > 0) effects().addGetPrizeItem(gameText("COIN"), answer.cardcoin());
    effects().endGetPrize();
}
