#pragma once
// A place in a guard's line-up, with the general who stands there and the way to train him. The cards are
// copies: nothing counts before the line-up is saved.

#include <functional>

#include "Classes/UI/card/qx_card.h"

class QXButton;

class QXGuardCard : public engine::Node {
  public:
    static QXGuardCard* create(std::function<void(int cardId)> train) {
        return engine::make<QXGuardCard>(std::move(train));
    }
    using Node::init;
    bool init(std::function<void(int cardId)> train);

    QXCard* getCard() const { return card_; }
    int modelId() const { return card_ ? card_->getModelID() : 0; }
    int cardId() const { return card_ ? card_->getCardModel()->getDBId() : 0; }
    // Null clears the place. Whoever stood there before, if anybody.
    engine::Ref<QXCard> setCard(QXCard* card);

    bool contains(engine::Vec2 point) const { return visible() && worldBox().contains(point); }
    void select(bool selected);
    // While a general is carried who may stand here; nearer still when he is above it.
    void setWelcome(bool welcome, bool isHere);

  private:
    engine::Ref<QXCard> card_;
    QXButton* train_ = nullptr;
    engine::Sprite *detail_ = nullptr, *welcome_ = nullptr;
};
