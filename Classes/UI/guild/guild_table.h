#pragma once
// What the tables of guilds and of their members have in common.

#include "Classes/UI/components/text_table.h"
#include "Classes/proto/Gang.pb.h"

// "--" for who has none yet.
std::string ladderPlace(int rank);

// Officers first, then by level, then whoever was here last.
bool comMember(const GangMember& one, const GangMember& other);

// Collects a list of members that may come in several parts.
class GuildMembers {
  public:
    enum Order { officersFirst, asTold };
    explicit GuildMembers(Order order = officersFirst) : order_(order) {}
    // True: it was the last part, and all() is new.
    bool take(const GangMemberListRes& part);
    const std::vector<GangMember>& all() const { return all_; }
    void remove(int actorId);

  private:
    const Order order_;
    std::vector<GangMember> all_, coming_;
};
