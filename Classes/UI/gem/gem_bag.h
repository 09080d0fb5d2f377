#pragma once
// Loose gems, in the order in which they were found.

#include "Classes/UI/components/bag_pages.h"
#include "Classes/UI/icons/goods_icons.h"

class GemBag : public BagPages {
  public:
    static GemBag* create(const Layout& layout, QXUIEventDelegate* owner) {
        return engine::make<GemBag>(layout, owner);
    }
    using BagPages::init;
    bool init(const Layout& layout, QXUIEventDelegate* owner);

    // As many as there are places.
    void show(const std::vector<StoneModel*>& gems);
    GemItem* at(int place) const { return static_cast<GemItem*>(iconAt(place)); }

  private:
    QXUIEventDelegate* owner_ = nullptr;
};

// All of the player's, or only those that nobody can sell: the others are for the merchant.
std::vector<StoneModel*> looseGems(bool alsoForSale);
