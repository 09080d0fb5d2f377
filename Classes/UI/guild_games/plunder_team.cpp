/*
 * Keeps the party for one raid: who may go, who is ticked, and in which order they stand. Every
 * change of members or of day passes through beginAnew, which marks, unticks and sorts. Callers
 * name a member by his place in the sorted list, so a place is good until the next sort.
 */
#include "Classes/UI/guild_games/plunder_team.h"

#include <algorithm>
#include <tuple>

void PlunderTeam::setMembers(const std::vector<GangResGrabState>& members, int dayStart) {
    members_.clear();
    for (const GangResGrabState& member : members) members_.push_back({member});
    beginAnew(dayStart);
}

void PlunderTeam::beginAnew(int dayStart) {
    const auto order = [](const GuildPlunderMember& member) {
        const GangResGrabState& state = member.state;
        // Compared with "greater", so true comes before false and high before low. The actor id
        // settles ties.
        return std::make_tuple(!member.hasFought, state.position(), state.level(), state.actorid());
    };
    for (GuildPlunderMember& member : members_) {
        // This has to be set before sorting, as it is the first key.
        member.hasFought = member.state.lasttime() > dayStart;
        member.isChosen = false;
    }
    std::sort(members_.begin(), members_.end(),
              [&](const GuildPlunderMember& one, const GuildPlunderMember& other) {
                  return order(one) > order(other);
              });
}

bool PlunderTeam::toggle(size_t member) {
    GuildPlunderMember& one = members_.at(member);
    // The limit holds for new ticks alone: with four of four chosen, a ticked member can still be
    // unticked.
    if (one.hasFought || (!one.isChosen && chosen() >= most_)) return false;
    one.isChosen = !one.isChosen;
    return true;
}

int PlunderTeam::chosen() const { return static_cast<int>(actors().size()); }

std::vector<int> PlunderTeam::actors() const {
    std::vector<int> actors;
    for (const GuildPlunderMember& member : members_)
        if (member.isChosen) actors.push_back(member.state.actorid());
    return actors;
}
