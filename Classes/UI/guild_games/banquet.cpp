/*
 * Works out how long a banquet lasts, what it offers and what a meal brings, and counts the taps
 * of a meal. Amounts already eaten are taken off before a share is reckoned, and the share of a
 * Meal grows with its taps.
 */
#include "Classes/UI/guild_games/banquet.h"

#include <algorithm>

#include "Classes/config/json_config.h"
#include "Classes/config/txt_config.h"
#include "Classes/util/text.h"

namespace {

// In 64 bits: the amounts come from the servers.
int shareOf(int64_t all, int64_t eaten, int share) {
    // With 1000 in all, 400 eaten and a share of 50, this gives 300; with 1200 eaten it gives 0.
    // The inner max keeps the upper bound from falling below the lower one, which std::clamp does
    // not allow.
    return static_cast<int>(std::clamp<int64_t>(all - eaten, 0, std::max<int64_t>(all, 0)) * share / 100);
}

}  // namespace

std::optional<int> banquetTimeLeft(const GangInfo& guild, int64_t now) {
    constexpr int length = 3600, slack = 10;
    const int64_t opened = guild.banquetopentime() / 1000, passed = now - opened;
    // The slack allows for clocks that differ a little: at -5 seconds the full 3600 are left, at
    // 3600 none, and at 3601 there is no banquet.
    if (opened < 1 || passed < -slack || passed > length) return std::nullopt;
    return length - static_cast<int>(std::max<int64_t>(passed, 0));
}

std::string banquetTimeText(std::optional<int> left) {
    constexpr int minute = 60;
    if (!left) return {};
    return fillText(gameText("GUILD_LEFTTIME"), {twoDigits(*left / minute), twoDigits(*left % minute)});
}

BangquetInfo banquetOf(int guildLevel) {
    const Json::Value& levels = JsonConfig::instance()->readJsonConfig("guild_banquet", true);
    // Levels count from one and rows from zero.
    const Json::Value& row = tableRow(levels, guildLevel - 1);
    BangquetInfo all;
    all.set_cardpoint(cellNumber(row, "card_point_get"));
    all.set_power(cellNumber(row, "action_get"));
    all.set_cash(cellNumber(row, "money_get"));
    return all;
}

int eatenPercent(const BangquetInfo& all, const BangquetInfo& eaten) {
    const int64_t points = std::clamp(eaten.cardpoint(), 0, std::max(all.cardpoint(), 0));
    // Where no points are offered, the banquet counts as wholly eaten, which also avoids dividing
    // by zero.
    return all.cardpoint() > 0 ? static_cast<int>(points * 100 / all.cardpoint()) : 100;
}

BangquetInfo mealOf(const BangquetInfo& all, const BangquetInfo& eaten, int share) {
    BangquetInfo meal;
    meal.set_cardpoint(shareOf(all.cardpoint(), eaten.cardpoint(), share));
    meal.set_power(shareOf(all.power(), eaten.power(), share));
    meal.set_cash(shareOf(all.cash(), eaten.cash(), share));
    return meal;
}

Meal::Meal(int eatenPercent) : taps_(eatenPercent * courses * tapsACourse / 100) {}

Meal::Bite Meal::tap() {
    if (isOver()) return tooLate;
    // Counted before the test, so the tap that completes a course is itself reported as its last.
    if (++taps_ % tapsACourse) return bite;
    return course() < courses ? lastOfCourse : lastOfAll;
}

int Meal::secondsLeft() const { return std::max(0, static_cast<int>(seconds) - static_cast<int>(elapsed_)); }

int Meal::percentage() const { return taps_ * 100 / (courses * tapsACourse); }

// An untouched meal still brings 10; 45 percent gives 55, and from 90 percent on it is the full
// 100.
int Meal::share() const { return std::clamp(percentage() + 10, 10, 100); }
