#pragma once
// What the arena's screens and its fights leave for each other. Apart from GameGlobal, which nearly every
// screen reads: few of them need these messages.

#include <vector>

#include "Classes/model/game_global.h"
#include "Classes/proto/PseudoInstantPVP.pb.h"
#include "Classes/proto/Pvp.pb.h"
#include "Classes/util/property.h"

class Arena {
    PROPERTY(bool, ArenaPopImgFlag, false)
    PROPERTY(bool, PvpPlayerFlag, false)
    PROPERTY(unsigned char, ArenaResult, 0)
    PROPERTY(int, Season, 0)  // from 0; it decides on prizes and goods
    PROPERTY(PVPReplay, PvpReplay)
    PROPERTY(PseudoInstantPVPEnemy, RTPKEnemy)

  public:
    // By points, ascending; and by streak, as they came.
    std::vector<Reward>* getPvpRewardPoint() { return &rewardsByPoints_; }
    std::vector<Reward>* getPvpRewardStreak() { return &rewardsByStreak_; }
    void addPvpRewardPoint(const Reward& reward);
    void addPvpRewardStreak(const Reward& reward) { rewardsByStreak_.push_back(reward); }

  private:
    std::vector<Reward> rewardsByPoints_, rewardsByStreak_;
};

inline Arena& arena() { return global().arena(); }
