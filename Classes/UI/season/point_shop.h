#pragma once
// What the points of the arena buy. Each season offers other goods, and some of them only a few times.

#include <functional>
#include <map>
#include <vector>

#include "Classes/UI/season/season.h"
#include "engine/scene/node.h"

class ListView;
class PointShopDataAck;
class PointShopInfo;

class PointShop : public engine::Node {
  public:
    using Buy = std::function<void(int offer, int count)>;
    // The season outlives it.
    static PointShop* create(engine::Size size, const Season& season, Buy buy) {
        return engine::make<PointShop>(size, season, std::move(buy));
    }
    bool init(engine::Size size, const Season& season, Buy buy);

    void setOffers(const PointShopDataAck& shop);
    // Those that a purchase has changed.
    void updateOffers(const PointShopDataAck& shop);

    struct Offer {
        int number;  // its place in the tables, by which it is bought
        int left;    // purchases, where there is a limit
        int item = 0, price = 0, limit = 0;
        int count = 1;  // as the player has chosen
    };
    static Offer offerOf(const PointShopInfo& told);
    const std::vector<Offer>& offers() const { return offers_; }

  private:
    void fillRow(engine::Node* row, size_t place);
    void buy(const Offer& offer);

    const Season* season_ = nullptr;
    Buy buy_;
    std::vector<Offer> offers_;
    ListView* list_ = nullptr;
};
