#pragma once
// The small head of a general, or of the chips that he can be made of. Its frame tells his stars.

#include "Classes/UI/components/touch_icon.h"
#include "Classes/UI/icons/name_plate.h"

class CardModel;
class ChipModel;

// The empty frame while the picture is on its way.
std::string Card2SmallPng(const CardModel* card);

class CardHead : public TouchIcon {
  public:
    // The handler is called when the finger lets go on it.
    static CardHead* createWithCardCm(CardModel* card, Handler touched = {});
    static CardHead* createWithChipModel(ChipModel* chip, Handler touched = {});
    using QXTouchAbleSprite::init;
    bool init(Handler touched);

    // Null shows nothing.
    void setCardCm(CardModel* card);
    CardModel* getCardModel() const { return card_; }
    void setChipModel(ChipModel* chip);
    ChipModel* getChipModel() const { return chip_; }

    void setCardNameByNum(int count);
    void setCardNameVisible(bool shown) { name_->setVisible(shown); }

    // The general seen closely, for whoever wants to show it. Null without one.
    engine::Node* getDetail() const;

    void touchEnded(engine::Touch* touch) override;
    void touchCancelled(engine::Touch* touch) override { TouchIcon::touchEnded(touch); }
    void onEnter() override;
    void onLeave() override;

  protected:
    bool answersAtOnce() const override { return false; }

  private:
    void showName();
    void showStars();

    engine::Ref<CardModel> card_;
    engine::Ref<ChipModel> chip_;
    NamePlate* name_ = nullptr;
    engine::Sprite* badge_ = nullptr;
};
