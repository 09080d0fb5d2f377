/*
 * Shows a general's head, name and experience on a frame, the experience as two bars laid over
 * each other. show() fills everything at once through the single setters, which a screen may also
 * call one by one. The bars are made at the first percentage.
 */
#include "Classes/UI/card/wjw_name_head.h"

#include "Classes/UI/components/qx_exp_bar.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/icons/card_head.h"
#include "Classes/model/card_model.h"

bool WjwExpBarPreView::init() {
    current_ = addExpBar(this, {});
    preview_ = addExpBar(this, "ui/public/expbar_icon_8.png", {});
    // The current bar covers the preview: with 30 and 55, the preview shows from 30 to 55.
    current_->setZ(1);
    return true;
}

void WjwExpBarPreView::setPercent(int current, int preview) {
    current_->setPercentage(static_cast<float>(current));
    preview_->setPercentage(static_cast<float>(preview));
}

bool WjwNameHead::init() {
    constexpr engine::Vec2 headAt{-98, 0}, nameAt{-36, 36};
    constexpr float nameWidth = 180;
    frame_ = addPicture(this, {"ui/public/kuang2.png", {}});
    head_ = CardHead::createWithCardCm(nullptr);
    head_->setCardNameVisible(false);
    head_->setPosition(headAt);
    addChild(head_);
    name_ = addMarkup(this, {}, nameAt, nameWidth);
    return true;
}

void WjwNameHead::show(CardModel* card, const std::string& afterLevel) {
    setHead(card);
    setPercent(card ? card->getExpPercent() : 0, 0);
    // Nobody means a hidden head, empty bars and no name; what follows needs a card.
    if (!card) return setName("");
    const std::string name = card->getCardName() + "\n" + levelText(card->getCardLevel());
    // afterLevel is appended behind the finished markup, so it brings its own.
    setName(markedUp(name, look::paper.size, look::paper.colour) + afterLevel);
}

void WjwNameHead::setHead(CardModel* card) {
    head_->setVisible(card != nullptr);
    head_->setCardCm(card);
}

void WjwNameHead::setName(const std::string& markup) { name_->setText(markup); }

void WjwNameHead::setPercent(int current, int preview) {
    constexpr engine::Vec2 barAt{-36, -33};
    constexpr float barScale = 0.55f;
    if (!bar_) {
        bar_ = WjwExpBarPreView::create();
        bar_->setPosition(barAt);
        bar_->setScale(barScale);
        addChild(bar_);
    }
    bar_->setPercent(current, preview);
}

void WjwNameHead::setBgScaleX(float scale) { frame_->setScaleX(scale); }
void WjwNameHead::setBgScaleY(float scale) { frame_->setScaleY(scale); }
// Added to the present position, so calls add up: (5, 0) twice moves the frame by 10.
void WjwNameHead::setBGPosOffset(engine::Vec2 offset) { frame_->setPosition(frame_->position() + offset); }
