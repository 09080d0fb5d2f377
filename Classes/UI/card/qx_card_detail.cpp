#include "Classes/UI/card/qx_card_detail.h"

#include "Classes/UI/card/qx_card.h"
#include "Classes/UI/components/screen_parts.h"

namespace {

constexpr int aboveLineUp = -141;
constexpr engine::ColourA veil{0, 0, 0, 215};
constexpr engine::Vec2 cardAt{300, 384}, nameAt{730, 600}, storyAt{730, 420};
constexpr float cardScale = 1.4f, storyWidth = 400;
constexpr engine::Colour golden{255, 214, 120};

}  // namespace

QXCardDetail* QXCardDetail::create(CardModel* card) {
    return card ? engine::make<QXCardDetail>(card) : nullptr;
}

bool QXCardDetail::init(CardModel* shown) {
    QXBlockTouchLayer::init();
    setTouchPriority(aboveLineUp);
    setTouchRemove(true);
    addChild(engine::ColourLayer::create(veil));
    QXCard* card = QXCard::create(shown, {true, true, false});
    card->setScale(cardScale);
    card->setPosition(cardAt);
    addChild(card);
    addText(this, shown->getCardName(), nameAt, {44, golden});
    addText(this, shown->getDescript(), storyAt, {26, {}, storyWidth});
    return true;
}
