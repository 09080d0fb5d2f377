/*
 * One class serves both steps: step_ is set in init, and isRebirth() then decides on texts, price
 * and request. The two handlers simply call refresh(), which builds the page anew instead of
 * mending parts of it.
 */
#pragma once
// Rebirth and promotion: the general as he is and as he would be, and what it takes.

#include "Classes/UI/house/card_prices.h"
#include "Classes/UI/house/wu_jiang_wu.h"

class QXCard;

class GrowthLayer : public engine::Layer {
  public:
    static GrowthLayer* create(WuJiangWu& screen, CardUpgradeLayerUsage step) {
        return engine::make<GrowthLayer>(screen, step);
    }
    using Layer::init;
    bool init(WuJiangWu& screen, CardUpgradeLayerUsage step);

  private:
    bool isRebirth() const { return step_ == CardUpgradeLayerUsage::rebirth; }
    void playerChanged(const ObjectPropUpdate&) { refresh(); }
    void cardGone(const int&) { refresh(); }
    void refresh();
    bool hasNextStep(const CardModel* card) const;
    QXCard* addCard(CardModel& card, engine::Vec2 at);
    void showCards(CardModel& card);
    void showPrice(const CardModel& card);
    void addCondition(int row, engine::Node* icon, const std::string& name, int have, int needed);
    void showLessons(const CardModel& card);
    void change();
    void confirm();

    // Not owned; it gives access to the house and opens and closes pages.
    WuJiangWu* screen_ = nullptr;
    CardUpgradeLayerUsage step_ = CardUpgradeLayerUsage::rebirth;
    engine::Node* content_ = nullptr;
    // Set by refresh() together with copies_ and read by confirm(), so the two must belong to the
    // same general; all zero when there is no step to take.
    GrowthPrice price_;
    std::vector<int> copies_;  // all that there are
};
