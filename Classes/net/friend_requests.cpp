/*
 * Asks the servers for the friend list and for new friends. addFriend checks the wish against the
 * models' list first and sends only when nothing stands against it; the list itself is not changed
 * here.
 */
#include "Classes/net/friend_requests.h"

#include <algorithm>

#include "Classes/config/txt_config.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/server_list.h"
#include "Classes/net/send.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "Classes/proto/Friend.pb.h"
#include "Classes/util/front.h"

namespace {

// The text's key; null when nothing does.
const char* whatStandsAgainst(int actorId) {
    // The full list is checked first, so with 30 friends even the player's own id, or that of a
    // friend, gives the limit text.
    if (models().getFriendList().size() >= FriendControler::mostFriends) return "UI_FRIEND_REACH_LIMIT";
    if (actorId == savedLogin().nroleid()) return "UI_FRIEND_CANNOTADDSELF";
    return FriendControler::find(actorId) ? "UI_FRIEND_ALREADY" : nullptr;
}

}  // namespace

void FriendControler::showInfo() {
    // The list is asked for as one page, with room far beyond the 30 that addFriend allows.
    constexpr int everybody = 200;
    FriendListReq request;
    request.set_page(1);
    request.set_count(everybody);
    sendMessage(MessageId::FriendListReq, &request);
}

void FriendControler::addFriend(int actorId, bool showTip) {
    if (const char* reason = whatStandsAgainst(actorId)) {
        if (showTip) popTip(gameText(reason));
        return;
    }
    AddFriendReq request;
    request.set_actorid(actorId);
    sendMessage(MessageId::AddFriendReq, &request);
}

const Friend* FriendControler::find(int actorId) {
    const auto& friends = models().getFriendList();
    const auto found = std::find_if(friends.begin(), friends.end(),
                                    [actorId](const Friend* each) { return each->actorid() == actorId; });
    return found == friends.end() ? nullptr : *found;
}
