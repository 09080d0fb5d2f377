#pragma once
// Where the player chooses the general that a screen of the house is about.

#include "Classes/UI/house/wu_jiang_wu.h"

class CardPicker;
class WjwNameHead;

class WjwHeros : public engine::Layer {
  public:
    // Null: there is nobody to choose.
    using Chosen = std::function<void(CardModel*)>;
    static WjwHeros* create(WuJiangWu& screen, Chosen chosen) {
        return engine::make<WjwHeros>(screen, std::move(chosen));
    }
    using Layer::init;
    bool init(WuJiangWu& screen, Chosen chosen);

  private:
    CardPicker* cards_ = nullptr;
    WjwNameHead* head_ = nullptr;
};
