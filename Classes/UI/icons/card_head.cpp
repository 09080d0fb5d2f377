/*
 * Draws a small picture of a general with his name and a frame for his stars, for either a card or
 * a chip. Both ways lead to setCardCm, which chooses picture, name and frame; a chip adds a badge
 * and its count. While the head is on screen it listens for downloaded pictures, so one that was
 * missing is put in when it arrives.
 */
#include "Classes/UI/icons/card_head.h"

#include "Classes/UI/card/qx_card_detail.h"
#include "Classes/UI/components/qx_anim_layers.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/card_model.h"
#include "Classes/model/chip_model.h"
#include "Classes/util/colours.h"
#include "Classes/util/paths.h"
#include "Classes/util/text.h"

namespace {

constexpr int framesTag = 110, shiningStars = 7, chipRank = 4;

std::string mark(const std::string& name) { return sharedFile(cardsGroup, name); }

// 0: none.
int frameFor(int stars) {
    // Up to 3 stars give 1, 4 give 2, 5 give 3 and 7 give 4; 6 stars have no frame.
    if (stars <= 3) return 1;
    if (stars == 6) return 0;
    return stars == shiningStars ? 4 : stars - 2;
}

}  // namespace

std::string Card2SmallPng(const CardModel* card) {
    const int picture = card ? card->getResIdToDownload() : 0;
    std::string group;
    if (picture > 0) group = QXResMgr::instance()->getZipGroupPath(static_cast<unsigned>(picture));
    // Without a card, a picture number or a group path the plain frame is used, so there is always
    // something to show.
    return group.empty() ? "ui/public/kuang.png" : getPathFromFile(group) + "head.dat0";
}

CardHead* CardHead::createWithCardCm(CardModel* card, Handler touched) {
    auto* head = engine::make<CardHead>(std::move(touched));
    head->setCardCm(card);
    return head;
}

CardHead* CardHead::createWithChipModel(ChipModel* chip, Handler touched) {
    auto* head = engine::make<CardHead>(std::move(touched));
    head->setChipModel(chip);
    return head;
}

bool CardHead::init(Handler touched) {
    if (!TouchIcon::init(std::string(), std::move(touched))) return false;
    name_ = NamePlate::addTo(this);
    badge_ = addPicture(this, {mark("cardchip_icon.png").c_str(), {}, noTag, 1});
    badge_->setAnchor({0, 0});
    badge_->setVisible(false);
    return true;
}

void CardHead::setCardCm(CardModel* card) {
    if (card == card_) return;
    card_ = card;
    if (!card) return setTexture(nullptr);
    showPicture(Card2SmallPng(card));
    showName();
    showStars();
}

void CardHead::setChipModel(ChipModel* chip) {
    if (chip == chip_) return;
    // Set before setCardCm, because showName looks at chip_ to choose between the chip's name with
    // its count and the card's name.
    chip_ = chip;
    badge_->setVisible(true);
    setCardCm(chip->getCardModel());
}

void CardHead::showName() {
    if (chip_)
        name_->setText(withCount(chip_->getName(), chip_->getCount()), getGemColor(chipRank));
    else
        name_->setText(card_->getCardName());
}

void CardHead::setCardNameByNum(int count) {
    if (card_ && count > 0) name_->setText(withCount(card_->getCardName(), count));
}

void CardHead::showStars() {
    // Removed before the early return, since 6 stars add no new frame and the old one would stay.
    removeChildByTag(framesTag);
    const int number = frameFor(card_->getStarLevel());
    if (number == 0) return;
    const std::string picture = mark("i_tx" + twoDigits(number) + ".png");
    engine::Sprite* frame = addPicture(this, {picture.c_str(), {}, framesTag});
    frame->setAnchor({0, 0});
    if (card_->getStarLevel() == shiningStars) {
        const std::string file = sharedFile(effectsGroup, "effect/qixingicon/qixingicon.anim");
        playOver<RepeatSpeedSuperAnimLayer>(frame, file, "7icon");
    }
}

engine::Node* CardHead::getDetail() const { return QXCardDetail::create(card_); }

void CardHead::touchEnded(engine::Touch* touch) {
    constexpr float tapReach = 20;  // what it is on may have moved along with the finger
    // The handler called by answer may take the head off the screen; this reference keeps it alive
    // until the last line is done.
    const engine::Ref<CardHead> self(this);
    // A finger that moved by 12 and 16 has gone exactly 20, which is already too far.
    const bool isTap = (touch->location() - touch->startLocation()).length() < tapReach;
    if (isTap && containsPoint(touch->location())) answer();
    TouchIcon::touchEnded(touch);
}

void CardHead::onEnter() {
    if (card_) showPicture(Card2SmallPng(card_));  // it may have arrived meanwhile
    TouchIcon::onEnter();
    QXResMgr::registerNetResDownOKCallBack(this, [this](unsigned arrived) {
        // Other pictures arrive here as well, and only the one this card uses matters.
        if (!card_ || static_cast<int>(arrived) != card_->getResIdToDownload()) return;
        showPicture(Card2SmallPng(card_));
        name_->setText(card_->getCardName());
    });
}

void CardHead::onLeave() {
    // The callback holds a bare this, so it must not outlast the head's time on screen.
    QXResMgr::removeNetResDownOKCallBack(this);
    TouchIcon::onLeave();
}
