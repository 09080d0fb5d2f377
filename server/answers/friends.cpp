// Friends, and looking for other players.
#include <algorithm>

#include "Classes/proto/Friend.pb.h"
#include "server/answers/answers.h"

namespace stand_in {

namespace {

constexpr int kMostFriends = 30;

// Builds the entry that both the friend list and the search send, so a change here shows in both.
Friend describe(Session& session, const Player& player) {
    constexpr int kNotFought = -1;
    Friend entry;
    entry.set_actorid(player.role());
    entry.set_level(trait(player, LEVEL));
    entry.set_actorname(player.name());
    entry.set_state(session.world.isOnline(player));
    entry.set_winnerid(kNotFought);
    // The loop has no early exit: of several spars with the same rival, the last one in the list
    // sets the winner. Without any, the entry keeps -1.
    for (const Spar& spar : session.player->spars())
        if (spar.rival() == player.role()) entry.set_winnerid(spar.winner());
    entry.set_iconid(trait(player, LOOK));
    entry.set_ladderrank(session.world.ladderRank(player.role()));
    entry.set_pointtitle(trait(player, ARENA_TITLE));
    entry.set_viplevel(trait(player, VIP));
    if (const Guild* guild = session.world.guild(player.guild()))
        entry.set_gangname(guild->info().gangname());
    return entry;
}

void list(Session& session, const FriendListReq&) {
    auto friends = session.replyOf<FriendListRes>();
    // A friend whose role the world no longer knows is left out of the reply but stays in the
    // player's list.
    for (int role : session.player->friends())
        if (const Player* player = session.world.player(role))
            *friends.add_friends() = describe(session, *player);
    session.reply(friends);
}

void find(Session& session, const FindActorReq& request) {
    enum By { kName = 1, kLevel = 2 };
    // A count of 0 or less still asks for one entry, and 5000 is cut to 200.
    const std::size_t most = std::clamp(request.count(), 1, 200);
    auto found = session.replyOf<FindActorRes>();
    // An exact match goes in first, so that a small count can't crowd it out behind players whose
    // names merely contain the text.
    const Player* namesake = request.type() == kName ? session.world.playerNamed(request.name()) : nullptr;
    if (namesake) *found.add_actorinfo() = describe(session, *namesake);
    for (const Player& player : session.world.state().players()) {
        // The namesake is already in the reply; comparing addresses keeps him from appearing
        // twice. Entries without a role are passed over.
        if (&player == namesake || !player.role()) continue;
        // Every type other than kLevel searches by part of the name, and an empty name fits
        // everybody.
        const bool fits = request.type() == kLevel ? trait(player, LEVEL) == request.level()
                                                   : player.name().find(request.name()) != std::string::npos;
        if (fits && static_cast<std::size_t>(found.actorinfo_size()) < most)
            *found.add_actorinfo() = describe(session, player);
    }
    session.reply(found);
}

// Friendship is one-sided: only the asking player's list changes. Unknown roles, the player
// himself, a role already listed and a 31st friend are refused before anything is stored.
void add(Session& session, const AddFriendReq& request) {
    auto& friends = *session.player->mutable_friends();
    const int role = request.actorid();
    if (!session.world.player(role) || role == session.player->role() || friends.size() >= kMostFriends ||
        std::count(friends.begin(), friends.end(), role))
        return session.reply(kRefused);
    friends.Add(role);
    auto result = session.replyOf<AddFriendRes>();
    result.set_addactorid(role);
    session.reply(result);
}

void remove(Session& session, const DelFriendReq& request) {
    auto& friends = *session.player->mutable_friends();
    // An id that isn't in the list erases nothing, and the reply is the same as for a real
    // removal.
    friends.erase(std::remove(friends.begin(), friends.end(), request.actorid()), friends.end());
    auto result = session.replyOf<DelFriendRes>();
    result.set_delactorid(request.actorid());
    session.reply(result);
}

}  // namespace

Answers friendAnswers() {
    return {
        {MessageId::FriendListReq, answer(list)},
        {MessageId::FindActorReq, answer(find)},
        {MessageId::AddFriendReq, answer(add)},
        {MessageId::DelFriendReq, answer(remove)},
    };
}

}  // namespace stand_in
