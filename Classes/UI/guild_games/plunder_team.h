#pragma once
// Who goes along on a raid: members who have not fought yet on the servers' day, within the guild's limits.

#include <vector>

#include "Classes/proto/Gang.pb.h"

struct GuildPlunderMember {
    GangResGrabState state;
    bool hasFought = false, isChosen = false;
};

class PlunderTeam {
  public:
    PlunderTeam() = default;
    PlunderTeam(int fewest, int most) : fewest_(fewest), most_(most) {}

    void setMembers(const std::vector<GangResGrabState>& members, int dayStart);
    // Another raid, maybe on another day.
    void beginAnew(int dayStart);
    // Whoever can still go stands first, then by office and level.
    const std::vector<GuildPlunderMember>& members() const { return members_; }

    // False: he has fought today, or there are enough already.
    bool toggle(size_t member);
    int chosen() const;
    int most() const { return most_; }
    bool isReady(int raidsLeft) const { return raidsLeft > 0 && chosen() >= fewest_; }
    std::vector<int> actors() const;

  private:
    int fewest_ = 2, most_ = 4;
    std::vector<GuildPlunderMember> members_;
};
