#pragma once
// What members can give to their guild, and what each gift earns.

#include <cstdint>
#include <string>

class GangDonate;
class ItemModel;

// The rows of "guild_exp_get".
enum class Gift { coins, generals, ingots, points, equipment, materials };

// Whole portions count.
int contributionOf(Gift gift, int64_t count);
// "Each 100: +1 contribution"
std::string describeRate(Gift gift);
std::string describeGain(int contribution);

bool isMaterial(const ItemModel& item);
int countSparePieces();
int countMaterials();

// One gift at a time. False when it could not be sent.
bool sendGift(const GangDonate& gift);
