#pragma once
// Spare generals for coins: the player ticks them, looks at them once more, and sells.

#include "Classes/UI/card/chosen_cards.h"

class CardPicker;
class ObjectPropUpdate;
class SaleGoodsAck;

class CardHomeChooseView : public engine::Layer {
  public:
    static CardHomeChooseView* create() { return engine::make<CardHomeChooseView>(); }
    bool init() override;
    CardPicker* cards() const { return cards_; }

  private:
    void playerChanged(const ObjectPropUpdate&);
    void showWorth(const std::vector<int>& ids);
    void confirm();

    CardPicker* cards_ = nullptr;
    engine::Node* sums_ = nullptr;
};

class CardHomeSellView : public ChosenCardsLayer {
  public:
    static CardHomeSellView* create(std::vector<int> ids) {
        return engine::make<CardHomeSellView>(std::move(ids));
    }
    using ChosenCardsLayer::init;
    bool init(std::vector<int> ids);

    void confirm() override;

  private:
    bool offers(const CardModel& card) const override;
    void showSums(engine::Node* sums) override;
    void sellGoods();
    void sold(const SaleGoodsAck& answer);

    int worth_ = 0;  // of those who are asked for
};
