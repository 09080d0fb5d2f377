/*
 * Fills the bag's pages with gem icons and gathers the gems to show there. Icons are matched to
 * gems by place, so an icon whose gem keeps its place outlives a new call of show().
 */
#include "Classes/UI/gem/gem_bag.h"

#include "Classes/model/model_mgr.h"
#include "Classes/model/stone_model.h"

bool GemBag::init(const Layout& layout, QXUIEventDelegate* owner) {
    owner_ = owner;
    return BagPages::init(layout);
}

void GemBag::show(const std::vector<StoneModel*>& gems) {
    for (int place = 0; place < places(); ++place) {
        StoneModel* gem =
            static_cast<size_t>(place) < gems.size() ? gems[static_cast<size_t>(place)] : nullptr;
        // A finger may be on one that stays.
        if (at(place) && at(place)->getStoneModel() != gem) remove(place);
        if (!gem) continue;
        if (!at(place)) {
            GemItem* icon = GemItem::create([](QXTouchAbleSprite*) {});
            icon->setUIDelegate(owner_);
            put(icon, place);
        }
        // Done for an icon that stayed too, since the same gem may have gained a level.
        at(place)->setStoneModel(gem, 0);
        at(place)->showLevelAlone();
    }
}

std::vector<StoneModel*> looseGems(bool alsoForSale) {
    std::vector<StoneModel*> gems;
    for (const auto& [id, gem] : models().getStoneModel())
        if (alsoForSale || gem->getPrice() == 0) gems.push_back(gem);
    return gems;
}
