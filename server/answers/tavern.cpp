// Generals who follow an invitation.

#include <algorithm>

#include "Classes/proto/ActivityPart.pb.h"
#include "server/answers/answers.h"
#include "server/general.h"

namespace stand_in {

namespace {

// The shares are laid end to end and the draw falls into one of them: with shares of 60, 30 and
// 10, a 75 leaves 15 after the first row and falls below 0 in the second. If the shares don't
// reach the draw, the last row counts.
int starsOfGuest(Session& session, int least) {
    constexpr int kAll = 100;
    int place = session.world.random(kAll), stars = least;
    for (const Json::Value& row : session.world.tables.table("tavern_guests")) {
        stars = number(row, "stars");
        if ((place -= number(row, "share")) < 0) break;
    }
    // A draw below the least is raised to it, not repeated.
    return std::max(stars, least);
}

int guest(Session& session, int least) { return anyGeneral(session.world, starsOfGuest(session, least)); }

}  // namespace

void inviteGuests(Session& session, int way) {
    const Json::Value& row = session.world.tables.row("tavern", "id", way);
    const int guests = number(row, "guests");
    if (guests == 0) return session.reply(kRefused);
    // Room for all the guests is needed before a letter or premium is spent.
    if (!session.hasRoomFor(guests)) return;
    if (const Goods* letter = session.ownedModel(number(row, "letter")))
        session.take(letter->id());
    else if (!session.pay(PREMIUM, number(row, "price")))
        return;
    ActivitySendItemListAck list;
    for (int i = 0; i < guests; ++i) {
        // The best comes last.
        const int model = guest(session, i + 1 == guests ? number(row, "stars") : 1);
        session.give(model);
        ActivityItemInfo& item = *list.add_itemarray();
        item.set_litemid(model);
        item.set_litemnum(1);
    }
    session.send(MessageId::ActivitySendItemListAck, list);
    session.reply();
}

}  // namespace stand_in
