// Reports of battles that were fought on the player's device.
#pragma once

#include "server/session.h"

namespace stand_in {

// The day that began meanwhile has its own fights.
inline bool beganBeforeToday(const Session& session, int passId) {
    return passId > 0 && passId <= session.world.lastIdBeforeToday;
}

// The game sends a report again until it hears the answer: it counts once, and the answer is repeated.
template <class Reply, class Judge>
void answerOnce(Session& session, int passId, Judge judge) {
    auto& known = session.world.reported[passId];
    if (known && passId > 0) return session.repeat(*known);
    known = std::make_shared<Reply>(judge());
    session.reply(*known);
}

}  // namespace stand_in
