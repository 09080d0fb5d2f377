/*
 * Works out three hints by going through the player's cards and equipment in ModelMgr.
 * checkBesetCard compares the weakest card in use with the strongest idle one, checkBesetEquip
 * gathers worn and idle pieces by position, and the last function looks for a general owned twice.
 * They change nothing, so they can be called at any time once the models are there.
 */
#include <algorithm>
#include <climits>

#include "Classes/model/card_model.h"
#include "Classes/model/equip_model.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/qx_player.h"

namespace {

constexpr int fewestStarsToReborn = 3, mostStarsToReborn = 5;

struct Place {
    int worn = 0, inBag = 0;
    // The starting values let an empty position pass: with nothing worn and nothing in the bag, 0
    // <= INT_MAX holds.
    int weakestWorn = INT_MAX, bestInBag = 0;
    // With 5 generals, 4 worn and 1 in the bag fails, as a place could be filled. With 5 worn, the
    // weakest at 120, a bag piece of 130 fails and one of 120 passes.
    bool isWellFilled(int generals) const { return (worn >= generals || !inBag) && bestInBag <= weakestWorn; }
};

void sortIn(Place& place, const EquipModel& equip) {
    const int total = equip.getTotalDmg() + equip.getTotalHP();
    // A piece with a card's database id is worn by that card; 0 means that it lies in the bag.
    if (equip.getCardDBId()) {
        ++place.worn;
        place.weakestWorn = std::min(place.weakestWorn, total);
    } else {
        ++place.inBag;
        place.bestInBag = std::max(place.bestInBag, total);
    }
}

}  // namespace

bool GameGlobal::checkBesetCard() {
    const auto& cards = ModelMgr::instance()->getMapCardModel();
    std::vector<int> lineUp;
    // With no card in use the minimum stays INT_MAX, and with no idle one the maximum stays 0, so
    // both cases answer true.
    int weakestFighting = INT_MAX, strongestIdle = 0;
    for (const auto& [id, card] : cards) {
        if (card->getFightFlag() == CardModel::free) continue;
        lineUp.push_back(card->getModelId());
        weakestFighting = std::min(weakestFighting, card->getPowerNum());
    }
    for (const auto& [id, card] : cards) {
        // The same general cannot fight twice.
        if (std::find(lineUp.begin(), lineUp.end(), card->getModelId()) == lineUp.end())
            strongestIdle = std::max(strongestIdle, card->getPowerNum());
    }
    return weakestFighting >= strongestIdle;
}

bool GameGlobal::checkBesetEquip() const {
    std::array<Place, EquipModel::positions> places;
    for (const auto& [id, equip] : ModelMgr::instance()->getEquipModel()) {
        const int position = equip->getPosition();
        // Positions count from 1 and the array from 0; pieces with any other position are left
        // out.
        if (position >= 1 && position <= EquipModel::positions) sortIn(places[position - 1], *equip);
    }
    const int generals = players[OWNER_PLAYER].getFightCardNum();
    return std::all_of(places.begin(), places.end(),
                       [=](const Place& place) { return place.isWellFilled(generals); });
}

int GameGlobal::getCardIDWhenHaveSameCardCanRebirth(bool noneReborn) const {
    const auto& cards = ModelMgr::instance()->getMapCardModel();
    int strongest = 0, result = 0;
    for (auto at = cards.begin(); at != cards.end(); ++at) {
        const CardModel& card = *at->second;
        if (card.getStarLevel() < fewestStarsToReborn || card.getStarLevel() > mostStarsToReborn) continue;
        // One reborn card within the star range ends the search with 0, even if a pair was found
        // before it. Cards outside the range were skipped above and do not matter.
        if (noneReborn && card.getReBirthCount() > 0) return 0;
        const bool hasTwin = std::any_of(std::next(at), cards.end(), [&](const auto& other) {
            return other.second->getModelId() == card.getModelId();
        });
        if (!hasTwin || card.getPowerNum() <= strongest) continue;
        strongest = card.getPowerNum();
        // A model id, not the key of one card; 0 tells that nothing was found.
        result = card.getModelId();
    }
    return result;
}
