// What a side has of its cities.

#include <algorithm>

#include "Classes/battle/rules/battle.h"

void QXPlayer::addBuild(Building* city) {
    if (city) keyBuildings_.push_back(city);
}

void QXPlayer::removeBuild(Building* city) {
    // Compared by address. The order of the rest is kept, which decides between equal distances in
    // getBuildingByType.
    const auto found = std::find(keyBuildings_.begin(), keyBuildings_.end(), city);
    if (found != keyBuildings_.end()) keyBuildings_.erase(found);
}

// Answers the own city in the best pair of own and other city; null for an unknown search, or when
// no other side has a city.
Building* QXPlayer::getBuildingByType(int search) const {
    if (search < nearestToOthers || search > nearestAttacked) return nullptr;
    // Negated, the farthest becomes the smallest: of 300 and 500, -500 wins by the same
    // comparison.
    const float sign = search == farthestFromOthers ? -1 : 1;
    Building* chosen = nullptr;
    float best = 0;
    for (Building* own : keyBuildings_) {
        if (search == nearestAttacked && own->getListeners().empty()) continue;
        for (const QXPlayer& side : *own->battle().setup().sides) {
            if (&side == this) continue;
            for (Building* other : side.keyBuildings_) {
                const float distance = sign * own->buildingDistance(*other);
                // best means nothing until a city is chosen; at equal distances the earlier one
                // stays.
                if (chosen && distance >= best) continue;
                best = distance;
                chosen = own;
            }
        }
    }
    return chosen;
}

bool QXPlayer::checkEmptyLand() const {
    return std::any_of(keyBuildings_.begin(), keyBuildings_.end(), [](const Building* city) {
        const auto& plots = city->satellites();
        return std::any_of(plots.begin(), plots.end(),
                           [](const auto& plot) { return plot->type() == BUILD_EMPTY_LAND; });
    });
}

// A ruined city gives nothing, but its camps and wells do.
void QXPlayer::updateRateData() {
    // Counts everything anew, so it has to run again after cities, plots or their yields change;
    // addBuild and removeBuild do not call it.
    QXRes sum;
    const auto add = [&](const Building& building) {
        sum.food += building.getFood();
        sum.mana += building.getMana();
        sum.troops += building.getCapacity();
    };
    for (const Building* city : keyBuildings_) {
        if (!city->outOfService()) add(*city);
        for (const auto& plot : city->satellites()) add(*plot);
    }
    setResRate(sum);
    refreshUI();
}
