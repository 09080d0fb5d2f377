/*
 * Shows one general as he is and as he would be after a rebirth or a promotion, with what the step
 * takes, and starts it. He is not kept here: the house shared through the screen knows him, and
 * refresh() reads him from there, rebuilds content_ and renews price_ and copies_. Opening the
 * page, a change in the player's properties, a card gone and a new choice all lead to refresh().
 * confirm() tests what it stored and hands the copies to be merged to the screen.
 */
#include "Classes/UI/house/growth_layer.h"

#include "Classes/UI/card/qx_card.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/dialog/qx_rmb_exchange_layer.h"
#include "Classes/UI/house/wjw_heros.h"
#include "Classes/UI/house/wjw_upgrade_help.h"
#include "Classes/UI/icons/card_head.h"
#include "Classes/UI/icons/qx_model_icon.h"
#include "Classes/model/card_addition.h"
#include "Classes/model/owned_goods.h"
#include "Classes/net/on_reply.h"
#include "Classes/proto/RoleInfo.pb.h"

using namespace engine;

namespace {

constexpr int coinsIcon = -1;
constexpr Size conditions = {420, 270};

}  // namespace

bool GrowthLayer::init(WuJiangWu& screen, CardUpgradeLayerUsage step) {
    // Only a plain pointer is kept, and the buttons call through it, so the screen has to outlive
    // this layer.
    screen_ = &screen;
    step_ = step;
    addPage(this, gameText(isRebirth() ? "HOUSE_REBIRTH" : "HOUSE_PROMOTION"), screen.leave());
    addBackButton(this, [this] { screen_->closePage(); });
    content_ = Node::create();
    addChild(content_);
    addButton(this, {"ui/wujiangwu/change_btn.png", {156, 90}}, [this] { change(); });
    if (isRebirth())
        addButton(this, {"ui/wujiangwu/jinhuatujie.png", {868, 90}},
                  [this] { WjwUpgradeHelp::open(this, screen_->house().main()); });
    addButton(this,
              {isRebirth() ? "ui/wujiangwu/querenzhuansheng.png" : "ui/wujiangwu/shengjie/querenjinjie.png",
               {512, 90}},
              [this] { confirm(); });
    onReply<MessageId::ObjectPropUpdate>(this, &GrowthLayer::playerChanged);
    onNotice(this, "NOTIFY_CARD_GONE", &GrowthLayer::cardGone);
    // content_, screen_ and step_ must be set by now, since refresh() uses all three.
    refresh();
    return true;
}

void GrowthLayer::refresh() {
    content_->removeAllChildren();
    const WjwPublic& house = screen_->house();
    const Ref<CardModel> card = house.main();
    // Emptied before the early returns below, so that no price or copies of an earlier general are
    // left for confirm().
    price_ = {};
    copies_.clear();
    if (!card) {
        addText(content_, gameText("HOUSE_NOBODY"), {512, 420}, look::heading);
        return;
    }
    if (!hasNextStep(card)) {
        addCard(*card, {301, 470});
        addText(content_, gameText("HOUSE_HIGHEST"), {794, 505}, look::heading.wrapped(conditions.width));
        return;
    }
    price_ = isRebirth() ? house.rebirthPriceOf(*card) : promotionPrice(*card);
    // With guard() set, items and coins cost nothing, but the copies are still needed. confirm()
    // reads the same price_, so it agrees with what is shown.
    if (house.guard()) price_.items = price_.coins = 0;
    copies_ = copiesOf(*card, house.cards());
    showCards(*card);
    showPrice(*card);
    showLessons(*card);
}

// The two steps have different tests; refresh() and confirm() both ask here, so a step that isn't
// shown can't be started either.
bool GrowthLayer::hasNextStep(const CardModel* card) const {
    return isRebirth() ? WjwPublic::canZhuangShen(card)
                       : WjwPublic::QiangHuaFlow(card) == WjwPublic::QIANGHUA_FLOW_ADVANCE;
}

QXCard* GrowthLayer::addCard(CardModel& card, Vec2 at) {
    constexpr float scale = 0.8f;
    QXCard* view = QXCard::create(&card, {true, true, false});
    view->setAnchor({0.5f, 0.5f});
    view->setScale(scale);
    view->setPosition(at);
    content_->addChild(view);
    return view;
}

void GrowthLayer::showCards(CardModel& card) {
    constexpr Vec2 nowAt = {156, 470}, arrowAt = {301, 470}, thenAt = {446, 470};
    addCard(card, nowAt);
    addPicture(content_, {"ui/public/arrow_right.png", arrowAt, noTag, 1});
    CardGrowth later = card.growth();
    // The condition picks the field itself, so the increment lands in later, which is a copy; the
    // card is not touched. withStar comes after it because it works from the raised numbers, and
    // damage and health are then reckoned from its result.
    ++(isRebirth() ? later.rebirths : later.rank);
    later = WjwPublic::withStar(card, later);
    addCard(card, thenAt)->setPrewViewShowInfo(later, card.CalcDMGTotal(later), card.CalcHPTotal(later));
}

void GrowthLayer::showPrice(const CardModel& card) {
    constexpr int heads = 4;
    constexpr Vec2 panelAt = {794, 505}, headsAt = {616, 314};
    constexpr float apart = 74;
    Node* panel = addPanel(content_, panelAt, conditions);
    // addCondition finds the panel by this tag, so it has to be set before the first row is added.
    panel->setTag(1);
    // A card made from the model number alone, just to draw the head; it is none of the player's.
    CardHead* general = CardHead::createWithCardCm(Ref<CardModel>::adopt(new CardModel(card.getModelId())));
    general->setCardNameVisible(false);
    addCondition(0, general, card.getCardName(0), static_cast<int>(copies_.size()), price_.copies);
    addCondition(1, QXModelIcon::getModelIcon(price_.item, 0, false), goodsName(price_.item),
                 models().getItemModelCountsByModelID(price_.item), price_.items);
    addCondition(2, QXModelIcon::getModelIcon(coinsIcon, 0, false), gameText("COIN"),
                 attribute(ACTOR_PROP_COINS), price_.coins);
    if (copies_.empty()) return;
    addLeftText(content_, gameText("HOUSE_MERGED"), {headsAt.x - 30, headsAt.y + 38}, look::quiet);
    // Shows the first of the copies, the same that confirm() takes, but no more than four. A price
    // of 2 with 5 copies shows two heads, a price of 6 with 5 copies shows four.
    for (int i = 0; i < std::min({price_.copies, heads, static_cast<int>(copies_.size())}); ++i) {
        CardModel* copy = screen_->house().card(copies_[static_cast<size_t>(i)]);
        const float x = headsAt.x + apart * static_cast<float>(i);
        CardHead* head = CardHead::createWithCardCm(copy);
        head->setCardNameVisible(false);
        head->setScale(0.7f);
        head->setPosition({x, headsAt.y - 18});
        content_->addChild(head);
        addText(content_, levelText(copy->getCardLevel()), {x, headsAt.y - 60}, look::quiet.sized(16));
    }
}

void GrowthLayer::addCondition(int row, Node* icon, const std::string& name, int have, int needed) {
    constexpr float first = 222, between = 86, iconAt = 50, textAt = 100, markAt = 386, iconScale = 0.8f;
    Node* panel = content_->childByTag(1);
    // The three rows stand at 222, 136 and 50.
    const float y = first - between * static_cast<float>(row);
    const bool enough = have >= needed;
    icon->setScale(iconScale);
    icon->setPosition({iconAt, y});
    panel->addChild(icon);
    shrinkToFit(addLeftText(panel, name, {textAt, y + 16}, look::heading.sized(21)), 260);
    shrinkToFit(addLeftText(panel, gameText("HOUSE_NEEDED", {needed, have}), {textAt, y - 14},
                            enough ? look::body : look::bad),
                260);
    addPicture(panel, {enough ? "ui/wujiangwu/enough.png" : "ui/wujiangwu/cailiaobuzu.png", {markAt, y}});
}

// What his soldiers gain by it.
void GrowthLayer::showLessons(const CardModel& card) {
    constexpr Vec2 at = {301, 262};
    constexpr float between = 28, room = 520;
    float y = at.y;
    const int born = card.getInitCardStarLevel();
    // If his birth stars allow 3 rebirths, the one that follows the second is the last, and the
    // text then names the highest level he can reach.
    const bool isLast = card.getReBirthCount() + 1 == WjwPublic::getMaxReBirthCountByStar(born);
    addText(content_,
            !isRebirth() ? gameText("UI_JINJIEYL")
            : isLast     ? gameText("HOUSE_LAST_REBIRTH", {WjwPublic::getMaxLevelByStar(born)})
                         : gameText("UI_0056"),
            {at.x, y}, look::quiet.wrapped(room));
    y -= 44;
    // The index is the number of rebirths behind him: one who has had none sees the lessons at
    // index 0. Promotion lists none, and lessons without a model are skipped.
    const std::vector<int>* lessons = !isRebirth() ? nullptr : card.getSkillIdByIndex(card.getReBirthCount());
    if (!lessons) return;
    for (const int id : *lessons) {
        const CardAdditionModel* lesson = models().getCardAdditionModelMgr()->getModel(id);
        if (!lesson) continue;
        shrinkToFit(addText(content_, lesson->getDescription(), {at.x, y}, look::good), room);
        y -= between;
    }
}

void GrowthLayer::change() {
    screen_->openPage(WjwHeros::create(*screen_, [this](CardModel* card) {
        // A general who doesn't fit only brings up a tip: the list stays open and the former
        // choice stands. Choosing nobody is allowed and sets the main card to 0.
        const bool fits = isRebirth() ? WjwPublic::canZhuangShen(card) : WjwPublic::canShengJie(card);
        if (card && !fits)
            return popTip(gameText(isRebirth() ? "UI_DIALOG_CANNOT_ZS_TITLE" : "UI_DIALOG_CANNOT_SJ1_TITLE"));
        screen_->house().mainCard = card ? card->getDBId() : 0;
        screen_->closePage();
        // Comes after mainCard is set, as refresh() reads the general from it.
        refresh();
    }));
}

void GrowthLayer::confirm() {
    // Read anew from the house, since he may have gone while the page was open.
    const CardModel* card = screen_->house().main();
    if (!card) return popTip(gameText("CHOOSE_HERO_FIRST"));
    if (!hasNextStep(card)) return popTip(gameText("HOUSE_HIGHEST"));
    // An empty list stops the step whatever the price says, and the size check is what keeps the
    // range taken below within copies_.
    if (copies_.empty() || static_cast<int>(copies_.size()) < price_.copies)
        return popTip(gameText("TIP_KAPIAN_BUZHU"));
    // This canPay takes a currency and an amount; it is not the one in card_prices.h that weighs a
    // whole price.
    if (!canPay(Currency::coins, price_.coins)) return;
    if (models().getItemModelCountsByModelID(price_.item) < price_.items)
        return popTip(gameText("HOUSE_ITEMS_SHORT"));
    // Only as many as the price asks for, from the front: of 5 copies at a price of 2 the first
    // two go.
    const std::vector<int> merged(copies_.begin(), copies_.begin() + price_.copies);
    if (isRebirth())
        screen_->rebear(merged);
    else
        screen_->promote(merged);
}
