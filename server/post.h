// Letters to players, who hear of them at once when they are in the game.
#pragma once

#include "server/session.h"

namespace stand_in {

void post(Session& session, Player& receiver, Mail letter);

}  // namespace stand_in
