#pragma once
// The card that a finger carries over a screen, as its picture. What lies around the places for it is dimmed
// meanwhile.

#include "Classes/UI/card/qx_card.h"

class CarriedCard {
  public:
    explicit CarriedCard(engine::Node* screen) : screen_(screen) {}

    // `left`: how much of it stays to be seen where it was, up to 255. False when it can't be drawn.
    bool lift(QXCard* card, const engine::Touch* touch, const engine::Rect& places, int left);
    void follow(engine::Vec2 finger);
    // Its middle, in the window.
    engine::Vec2 middle(engine::Vec2 finger) const { return finger + grip_; }
    void putDown();

    QXCard* card() const { return card_; }  // null: none

  private:
    engine::Node* screen_;
    engine::Ref<QXCard> card_;
    engine::Sprite* picture_ = nullptr;
    engine::Node* dimmed_ = nullptr;
    engine::Vec2 grip_;  // from the finger to the middle of the card
};
