/*
 * Lets a picture of a card follow the finger while the card itself stays in place, fainter. card_
 * tells whether something is being carried: picture_ and dimmed_ are used only while it is set.
 * Call lift, then follow for each movement, since lift gives the picture no position, and putDown
 * at the end.
 */
#include "Classes/UI/card/carried_card.h"

#include "Classes/UI/components/qx_layer_hollow.h"
#include "Classes/UI/components/side_veil.h"
#include "engine/action/actions.h"

bool CarriedCard::lift(QXCard* card, const engine::Touch* touch, const engine::Rect& places, int left) {
    constexpr int dimDepth = 2, carriedDepth = 3;
    constexpr float lifted = 1.08f, seconds = 0.1f, dim = 0.6f;
    // Whatever is still carried goes back first, so there is one picture at most.
    putDown();
    engine::Texture* picture = card->switchToTexture2D();
    if (!picture) return false;
    card_ = card;
    // With the card's middle at (200, 300) and the touch begun at (180, 310), the grip is (20,
    // -10), and the card doesn't jump to the finger.
    grip_ = card->worldBox().centre() - touch->startLocation();
    picture_ = engine::Sprite::createWith(picture);
    picture_->setFlipY(true);
    picture_->runAction(engine::scaleTo(seconds, lifted));
    screen_->addChild(picture_, carriedDepth);
    dimmed_ = QXLayerHollow::create({0, 0, 0, static_cast<uint8_t>(255 * dim)}, places);
    screen_->addChild(dimmed_, dimDepth);
    dimmed_->addChild(SideVeil::create(static_cast<int>(255 * dim)));
    card->setOpacity(left);
    return true;
}

void CarriedCard::follow(engine::Vec2 finger) {
    if (card_) picture_->setPosition(screen_->toNode(middle(finger)));
}

// May be called at any time, also twice. The card returns to full opacity, whatever it had before
// lift.
void CarriedCard::putDown() {
    if (!card_) return;
    picture_->removeFromParent();
    dimmed_->removeFromParent();
    card_->setOpacity(255);
    card_ = nullptr;
}
