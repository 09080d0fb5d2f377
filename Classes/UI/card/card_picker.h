#pragma once
// The strip in which the player looks for one of his generals, or ticks several, with the eleven orders that
// it can be put into. Cards that the servers remove leave it.
//
//   cards_ = CardPicker::create(isSpare);
//   cards_->onFocus([this](CardModel* card) { head_->setHead(card); });
//   cards_->onTicked([this](const std::vector<int>& ids) { showPrice(ids); });  // without it: no ticks
//   addChild(cards_);

#include <map>

#include "Classes/UI/card/card_order.h"
#include "Classes/UI/card/wjw_big_scroll_view.h"
#include "Classes/model/card_model.h"

class QXButton;

class CardPicker : public engine::Node, public QXUIEventDelegate, public ScaleScrollDelegate {
  public:
    using Which = std::function<bool(const CardModel&)>;
    using Cards = std::map<int, engine::Ref<CardModel>>;  // by database id

    struct Layout {
        QXScaleScrollView::ShowInfo strip;
        engine::Vec2 at;             // its lower left corner
        engine::Vec2 order;          // the button that asks for an order
        engine::Vec2 all{}, none{};  // those that tick and clear
        bool onShelf = false;
    };
    // A page of its own, with room above the strip, right of the focused card.
    static const Layout wholePage;

    static CardPicker* create(Which offered, const Layout& layout = wholePage) {
        return engine::make<CardPicker>(std::move(offered), layout);
    }
    using Node::init;
    bool init(Which offered, const Layout& layout);

    // Told at once, and whenever another card may be in focus; null: there is none.
    void onFocus(std::function<void(CardModel*)> focused);
    // From then on a tap ticks a card. Told their database ids, at once and after each change, in the order
    // of the taps.
    void onTicked(std::function<void(const std::vector<int>& ids)> ticked);
    // What the button for all of them ticks; else up to three stars.
    void setTickedTogether(Which cards) { together_ = std::move(cards); }
    // Marks the card in focus as the chosen one.
    void markFocus();
    // Somebody else's cards than the player's. They must outlast the picker.
    void setCards(const Cards& cards);
    // In place of the strip, as long as there is nobody to offer.
    void setEmptyPicture(const std::string& picture);

    // The first order is also that of each nation.
    void setFirstOrder(CardOrder order);
    void sort(CardOrder order);
    bool hasShownNation() const { return shownNation_; }
    // What is offered has changed. Focus and ticks stay where they can.
    void refill();
    void focus(int dbId);
    CardModel* focused() const;
    // His strength has changed.
    void redrawFocused();

    const std::vector<int>& ticked() const { return ticked_; }
    void setTicked(std::vector<int> ids);
    void tickAll();
    void tickNone() { setTicked({}); }

    // Nobody at all, whatever the nation.
    bool isEmpty() const;
    WjwBigScrollView* strip() const { return strip_; }

    void onUISort(int option) override { sort(static_cast<CardOrder>(option)); }
    void list_Click(int index) override;
    void list_MoveAnimFinish() override { tellFocus(); }

  private:
    void fill();
    void tellFocus();
    void tellTicked();
    void showTicks();
    void cardGone(int dbId);
    bool offers(int dbId) const;

    Which offered_, together_;
    const Cards* cards_ = nullptr;
    std::function<void(CardModel*)> told_;
    std::function<void(const std::vector<int>&)> tickedTold_;
    Layout layout_;
    WjwBigScrollView* strip_ = nullptr;
    QXButton* orderButton_ = nullptr;
    engine::Node* emptyPicture_ = nullptr;
    std::vector<int> ticked_;
    CardOrder first_ = CardOrder::starsDown, order_ = CardOrder::starsDown;
    int nation_ = 0;  // 0: all
    bool shownNation_ = false, marksFocus_ = false;
};
