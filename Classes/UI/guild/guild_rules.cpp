/*
 * Answers what a position or guild level allows by looking up cells in configuration tables, and
 * turns a time into words for its age. Both classes hold references to their tables, which must
 * outlive them. Positions are used as row numbers directly, while levels start at 1 and are
 * shifted by one: level 3 reads row 2.
 */
#include "Classes/UI/guild/guild_rules.h"

#include "Classes/config/json_config.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/game_global.h"

GuildTitle::GuildTitle() : rows_(JsonConfig::instance()->readJsonConfig("guild_title", true)) {}

std::string GuildTitle::getTitle(int position) const { return cellText(tableRow(rows_, position), "title"); }

int GuildTitle::getNeedExp(int position) const { return cellNumber(tableRow(rows_, position), "need_exp"); }

bool GuildTitle::may(int position, const char* right) const {
    return cellTruth(tableRow(rows_, position), right);
}

GuildPermission::GuildPermission() : rows_(JsonConfig::instance()->readJsonConfig("guild", true)) {}

int GuildPermission::getLevelupexp(int level) const {
    return cellNumber(tableRow(rows_, level - 1), "levelup_exp");
}

int GuildPermission::getMember(int level) const { return cellNumber(tableRow(rows_, level - 1), "member"); }

bool GuildPermission::has(int level, const char* feature) const {
    return cellTruth(tableRow(rows_, level - 1), feature);
}

// Takes the first row that allows it, so the rows must ascend by level. If none does, the number
// of rows serves as the answer, and with no table at all 2.
int GuildPermission::opGuildNeedLevel() const {
    constexpr int unknown = 2;
    for (const Json::Value& row : rows_)
        if (cellTruth(row, "guild_join")) return cellNumber(row, "level");
    return rows_.empty() ? unknown : getSize();
}

std::string getGuildTimeStr(int64_t second) {
    constexpr struct {
        int64_t seconds;
        const char* text;
    } units[] = {{31536000, "TXT_NIAN"},
                 {2592000, "TXT_YUE"},
                 {86400, "TXT_DAY"},
                 {3600, "TXT_HOUR2"},
                 {60, "TXT_MINUTE2"}};
    if (second == 0) return "--";
    // A time less than a minute ago, or ahead of the server's clock, counts as one minute.
    const int64_t passed = std::max<int64_t>(global().getServerTime() - second, units[4].seconds);
    for (const auto& unit : units) {
        // The largest unit that fits wins and the rest is dropped: 7199 seconds give 1 hour, 90000
        // give 1 day. With months of 30 days and years of 365, 360 days read as 12 months.
        if (passed >= unit.seconds)
            return std::to_string(passed / unit.seconds) + gameText(unit.text) + gameText("TXT_QIAN");
    }
    return {};
}
