/*
 * Shows a place that holds one card or none, with a button to train whoever stands there. Cards
 * change through setCard alone, which frees the old card, fits the new one in and returns the old
 * one to the caller. The marks for details and welcome lie one depth above the card, and showing
 * them does not change who stands there.
 */
#include "Classes/UI/guild/qx_guard_card.h"

#include "Classes/UI/components/screen_parts.h"
#include "Classes/config/qx_res_mgr.h"

namespace {

constexpr engine::Size placeSize = {168, 236};
constexpr int buttonPriority = -128;
enum GuardCardDepth { cardDepth = 1, markDepth };

}  // namespace

bool QXGuardCard::init(std::function<void(int)> train) {
    constexpr engine::Vec2 trainAt = {placeSize.width / 2, -30};
    setContentSize(placeSize);
    const engine::Vec2 centre = engine::Rect({}, placeSize).centre();
    addPicture(this, {"ui/cardchoose/carddeputy_bg.png", centre});
    addPicture(this, {"ui/cardchoose/sbjwpz.png", centre})->setOpacity(90);
    const std::string mark = sharedFile(cardsGroup, "btn_showDetail.png");
    detail_ = addPicture(this, {mark.c_str(), {placeSize.width, placeSize.height * 0.7f}, noTag, markDepth});
    detail_->setAnchor({1, 0});
    welcome_ = addPicture(this, {"ui/allian/guard/place_on.png", centre, noTag, markDepth});
    welcome_->setVisible(false);
    // The id is read at the tap and not now, so the callback gets the card that stands here then.
    train_ = addButton(this, {"ui/allian/guard/shengjianniu.png", trainAt},
                       [this, train = std::move(train)] { train(cardId()); });
    train_->setHandlerPriority(buttonPriority);
    // Brings the place into its empty state; it needs detail_ and train_, so it comes last.
    setCard(nullptr);
    return true;
}

engine::Ref<QXCard> QXGuardCard::setCard(QXCard* card) {
    constexpr float width = 0.95f;
    // This reference keeps the old card alive after it has left its parent and card_, so that it
    // can be returned.
    const engine::Ref<QXCard> before = card_;
    if (before) {
        before->removeFromParent();
        before->setFightFlag(CardModel::free, 0);
        before->setSelected(false);
    }
    card_ = card;
    detail_->setVisible(false);
    train_->setEnabled(card_);
    setGrey(train_->getBackgroundSprite(), !card_);
    if (!card_) return before;
    card_->removeFromParent();
    // When the same card is set again, it has just been marked free above, so this mark must come
    // afterwards.
    card_->setFightFlag(CardModel::lineUp, 0);
    card_->setVisible(true);
    card_->setOpacity(255);
    card_->inView(false);
    card_->setAnchor({0.5f, 0.5f});
    // Fits the card by its width: 95 percent of 168 is 159.6, so a card 200 wide is scaled by
    // 0.798.
    card_->setScale(placeSize.width * width / card_->contentSize().width);
    card_->setPosition(engine::Rect({}, placeSize).centre());
    addChild(card_, cardDepth);
    return before;
}

void QXGuardCard::select(bool selected) {
    if (card_) card_->setSelected(selected);
    detail_->setVisible(card_ && selected);
}

void QXGuardCard::setWelcome(bool welcome, bool isHere) {
    constexpr int waiting = 140;
    welcome_->setVisible(welcome);
    welcome_->setOpacity(isHere ? 255 : waiting);
}
