// What members give to their guild, and what that earns the guild and themselves.
#pragma once

#include "server/session.h"

namespace stand_in {

// The rows of "guild_exp_get".
enum Gift { kCoinGift, kCardGift, kPremiumGift, kPointGift, kEquipmentGift, kItemGift };

Guild* guildOf(Session& session);
// Whether the player's office has that right of "guild_title".
bool may(Session& session, const char* right);

// By that much experience, perhaps to its next level.
void grow(GangInfo& guild, int by, Tables& tables);

// Puts it down in the guild's log. The contribution that it earned.
int creditGift(World& world, Player& giver, Gift gift, int count);

// Of those who stand in line.
int powerOf(const Guard& guard, World& world);

// His own, and neither fights nor assists.
bool isSpareCard(Session& session, int id);

}  // namespace stand_in
