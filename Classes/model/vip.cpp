/*
 * Looks up what a VIP level costs and allows, reading the config row of that level at each call.
 */
#include "Classes/model/vip.h"

#include <algorithm>

#include "Classes/config/json_config.h"

namespace {

const Json::Value& vipRow(int level) {
    return tableRow(JsonConfig::instance()->readJsonConfig("vip_config", true), level);
}

int pointsFor(int level) { return cellNumber(vipRow(level), "need_rmb"); }

}  // namespace

// Level 3 reads row 4; level 10 gives min(11, 10) and stays on row 10.
int VIP::getNeedRMBConfig() const { return pointsFor(std::min(level_ + 1, highestLevel)); }

// A player on level 9 still gets a number for level 10, but -1 for 11.
int VIP::getVipLevelUpNeedRmb(int level) const {
    return level_ >= highestLevel || level > highestLevel ? -1 : pointsFor(level);
}

int VIP::number(const char* column) const { return cellNumber(vipRow(level_), column); }
bool VIP::allows(const char* column) const { return cellTruth(vipRow(level_), column); }
