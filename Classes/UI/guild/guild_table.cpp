/*
 * Gathers member lists that arrive in parts, and orders them. Parts wait in coming_ and replace
 * all_ only with the last one, so readers of all() never see half a list.
 */
#include "Classes/UI/guild/guild_table.h"

#include <algorithm>
#include <tuple>

std::string ladderPlace(int rank) { return rank < 0 ? "--" : std::to_string(rank); }

bool comMember(const GangMember& one, const GangMember& other) {
    const auto order = [](const GangMember& member) {
        return std::make_tuple(member.position(), member.level(), member.lastlogintime());
    };
    return order(one) > order(other);
}

bool GuildMembers::take(const GangMemberListRes& part) {
    for (const GangMember& member : part.members()) {
        const auto known = std::find_if(coming_.begin(), coming_.end(), [&](const GangMember& other) {
            return other.actorid() == member.actorid();
        });
        // A member told twice keeps his first place but takes the newer data, so he never fills
        // two rows.
        known == coming_.end() ? coming_.push_back(member) : void(*known = member);
    }
    if (!part.isend()) return false;
    if (order_ == officersFirst) std::stable_sort(coming_.begin(), coming_.end(), comMember);
    all_ = std::move(coming_);
    // A moved-from vector has no promised content; the next list must start empty.
    coming_.clear();
    return true;
}

void GuildMembers::remove(int actorId) {
    all_.erase(std::remove_if(all_.begin(), all_.end(),
                              [&](const GangMember& member) { return member.actorid() == actorId; }),
               all_.end());
}
