#include "Classes/model/vip.h"

#include <algorithm>

#include "Classes/config/json_config.h"

namespace {

const Json::Value& rowOf(int level) {
    return tableRow(JsonConfig::instance()->readJsonConfig("vip_config", true), level);
}

int pointsFor(int level) { return cellNumber(rowOf(level), "need_rmb"); }

}  // namespace

int VIP::getNeedRMBConfig() const { return pointsFor(std::min(level_ + 1, highestLevel)); }

int VIP::getVipLevelUpNeedRmb(int level) const {
    return level_ >= highestLevel || level > highestLevel ? -1 : pointsFor(level);
}

int VIP::number(const char* column) const { return cellNumber(rowOf(level_), column); }
bool VIP::allows(const char* column) const { return cellTruth(rowOf(level_), column); }
