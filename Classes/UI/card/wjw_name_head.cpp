#include "Classes/UI/card/wjw_name_head.h"

#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/icons/card_head.h"

bool WjwNameHead::init() {
    constexpr engine::Vec2 headAt{-98, 0}, nameAt{-36, 26};
    constexpr float nameWidth = 180;
    addPicture(this, {"ui/public/kuang2.png", {}});
    head_ = CardHead::createWithCardCm(nullptr);
    head_->setCardNameVisible(false);
    head_->setPosition(headAt);
    addChild(head_);
    name_ = addMarkup(this, {}, nameAt, nameWidth);
    return true;
}

void WjwNameHead::setHead(CardModel* card) {
    head_->setVisible(card != nullptr);
    head_->setCardCm(card);
}

void WjwNameHead::setName(const std::string& markup) { name_->setText(markup); }
