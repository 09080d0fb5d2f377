#pragma once
// A list that comes in parts, and counts once it is complete.

#include <utility>
#include <vector>

#include "Classes/model/game_global.h"

template <class Entry>
class ListInParts {
  public:
    template <class Part>
    bool take(const Part& part, bool isLast) {
        // After a lost connection all of it is told again.
        const int lostAt = global().g_disconnectTime;
        if (std::exchange(lostAt_, lostAt) != lostAt) forgetParts();
        coming_.insert(coming_.end(), part.begin(), part.end());
        if (isLast) all_ = std::move(coming_);
        if (isLast) coming_.clear();
        return isLast;
    }
    // It is asked for again: what came of the last answer is void.
    void forgetParts() { coming_.clear(); }
    const std::vector<Entry>& all() const { return all_; }

  private:
    std::vector<Entry> all_, coming_;
    int lostAt_ = 0;  // when the connection had been lost, as the last part came
};
