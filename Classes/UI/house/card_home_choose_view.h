#pragma once
// Spare generals for coins: the player ticks them, looks at them once more, and sells.

#include "Classes/UI/components/qx_block_touch_layer.h"

class CardPicker;
class CardRow;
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

// Covers the choice, which stays as it was.
class CardHomeSellView : public QXBlockTouchLayer {
  public:
    static CardHomeSellView* create(std::vector<int> ids) {
        return engine::make<CardHomeSellView>(std::move(ids));
    }
    using QXBlockTouchLayer::init;
    bool init(std::vector<int> ids);

  private:
    void cardGone(const int&) { refresh(); }
    void refresh();
    void sell();
    void sellGoods();
    void sold(const SaleGoodsAck& answer);

    std::vector<int> ids_;
    int worth_ = 0;  // of those who are asked for
    CardRow* row_ = nullptr;
    engine::Node* sums_ = nullptr;
};
