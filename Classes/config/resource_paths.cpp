// Pictures and folders that are asked for by numbers of their own.

#include "Classes/config/qx_res_mgr.h"

namespace {

// Goods from `first` to `last` have a picture with their number less `less`, in at least `digits` digits.
struct Pictures {
    unsigned first, last;
    const char* start;
    // `less` must not exceed `first`: the difference is unsigned and would wrap around.
    unsigned less, digits;
};
// The ranges do not overlap, so their order does not matter; if two ever did, the first match
// would win.
constexpr Pictures pictures[] = {
    {8001, 8001, "item/i_", 5000, 1},  {8004, 8027, "item/i_", 5000, 1},  {8044, 8048, "item/i_", 5000, 1},
    {8052, 8052, "item/i_", 5000, 1},  {8054, 8054, "item/i_", 5000, 1},  {8059, 8059, "item/i_", 5000, 1},
    {6001, 6040, "equip/i_", 4000, 1}, {7051, 7056, "gem/i_lm", 7050, 2}, {7001, 7050, "gem/i_", 3000, 1},
    {7057, 7059, "gem/i_", 3000, 1},
};

// No real group may have this number, or its folder would be handed out as a plain path.
constexpr unsigned noGroup = 0;  // shipped as plain files
struct SmallPackage {
    int number;
    unsigned group;
    const char* folder;
};
constexpr SmallPackage smallPackages[] = {
    {100, talkGroup, ""},
    {101, campaignGroup, ""},
    {102, battleGroup, ""},
    {103, effectsGroup, "soldier/"},
    {104, noGroup, "ui/pvp/"},
    {105, noGroup, "ui/arena/"},
    {106, effectsGroup, "effect/arena_result/"},
    {107, effectsGroup, "effect/arena_title/"},
    {108, effectsGroup, "effect/card_upgrade/"},
    {109, effectsGroup, "effect/chest/"},
    {110, effectsGroup, "effect/start_fight/"},
    {111, effectsGroup, "effect/getnicecard/"},
    {112, effectsGroup, "effect/missionComplete/"},
    {113, effectsGroup, "effect/player_lvlup/"},
    {114, effectsGroup, "effect/pvp_ch/"},
    {115, effectsGroup, "effect/pvp_ql/"},
    {116, effectsGroup, "far/"},
    {117, effectsGroup, "shiqi/"},
    {118, effectsGroup, "status/"},
    {119, noGroup, "ui/help/"},
    {120, troopsGroup, ""},
    {121, talkGroup, "help/"},
    {122, talkGroup, "image/"},
    {200, noGroup, "ui/allian/"},
};

}  // namespace

// 8004 lies in the second range and gives 8004 - 5000, so "item/i_3004.png"; 7051 gives 1, filled
// up to two digits, so "gem/i_lm01.png". Numbers outside the ranges are looked up as groups of
// their own.
std::string QXResMgr::getItemPath(unsigned id) {
    for (const Pictures& range : pictures) {
        if (id < range.first || id > range.last) continue;
        std::string number = std::to_string(id - range.less);
        if (number.size() < range.digits) number.insert(0, range.digits - number.size(), '0');
        return range.start + number + ".png";
    }
    return getZipGroupPath(id);
}

std::string QXResouce_GetResoucePath(int smallPackage, QXResLoadType type) {
    QXResMgr* manager = QXResMgr::instance();
    // Here the number is itself that of the group, and the table below is not asked.
    if (type == QXResLoadType::network)
        return manager->getLuaOrCppGroupPath(static_cast<unsigned>(smallPackage), "");
    // 104 gives "ui/pvp/" as it stands, while 106 asks the manager for "effect/arena_result/"
    // within the effects group. A number that is not listed gives an empty path.
    for (const auto& [number, group, folder] : smallPackages) {
        if (number == smallPackage)
            return group == noGroup ? folder : manager->getLuaOrCppGroupPath(group, folder);
    }
    return {};
}
