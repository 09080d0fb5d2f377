/*
 * Inserts each point reward before the first with more points, so equal ones keep their arrival
 * order.
 */
#include "Classes/model/arena.h"

#include <algorithm>

void Arena::addPvpRewardPoint(const Reward& reward) {
    const auto after = std::find_if(rewardsByPoints_.begin(), rewardsByPoints_.end(),
                                    [&](const Reward& other) { return other.points() > reward.points(); });
    rewardsByPoints_.insert(after, reward);
}
