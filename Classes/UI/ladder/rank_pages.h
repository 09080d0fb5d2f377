#pragma once
// A long ranking that comes a page at a time.

#include <algorithm>
#include <vector>

template <class Player>
class RankPages {
  public:
    // No more than `most` are asked for.
    explicit RankPages(size_t most) : limit_(most) {}

    // A page that begins among the players known takes the place of everything from there on. One that is not
    // full is the last.
    template <class Page>
    void take(const Page& page, size_t full) {
        if (page.size() > 0) {
            const auto same = std::find_if(players_.rbegin(), players_.rend(), [&](const Player& player) {
                return player.rank() == page.begin()->rank();
            });
            if (same != players_.rend()) players_.erase(same.base() - 1, players_.end());
        }
        players_.insert(players_.end(), page.begin(), page.end());
        if (static_cast<size_t>(page.size()) < full) limit_ = players_.size();
    }

    const std::vector<Player>& players() const { return players_; }
    bool hasMore() const { return players_.size() < limit_; }

  private:
    std::vector<Player> players_;
    size_t limit_;
};
