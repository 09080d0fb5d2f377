// Letters to players, who hear of them at once when they are in the game.
#pragma once

#include "server/session.h"

namespace stand_in {

enum MailState { kUnread = 0, kRead = 1, kClaimed = 2 };

// From the servers themselves.
Mail letterOf(const std::string& title, const std::string& text);

void post(Town& town, Player& receiver, Mail letter);

// Letters that have been kept long enough, but for those with something in them.
void clearOut(World& world, Player& player);

}  // namespace stand_in
