/*
 * Answers the hub's small questions from the values passed in, the clocks and one table: how to
 * write an amount or a time, how many days have passed, and which gift is due. No state is kept
 * here. The claimed arguments are sets of bits, one for each gift, which has reads.
 */
#include "Classes/UI/mainlayer/hub_rules.h"

#include <algorithm>

#include "Classes/config/json_config.h"
#include "Classes/config/txt_config.h"
#include "Classes/script/qx_lua_call_cpp.h"
#include "Classes/util/text.h"
#include "engine/base/clock.h"

namespace {

constexpr int daySeconds = 24 * 60 * 60, hourSeconds = 60 * 60, minute = 60;

bool has(int flags, int bit) { return (flags >> bit & 1) != 0; }

}  // namespace

std::string coinText(int coins) {
    constexpr int yi = 100000000, wan = 10000, longest = 999999;
    std::string text;
    // Languages that count by thousands have no word for it.
    if (const std::string hundredMillions = gameText("TXT_COIN_YI");
        coins >= yi && !hundredMillions.empty()) {
        text = std::to_string(coins / yi) + hundredMillions;
        coins %= yi;
    }
    // 345670000 becomes 3 and 4567 with their units, while 300500000 stays at 3 because a rest up
    // to 999999 is dropped after the larger unit. Alone, 999999 is written in full.
    if (coins > longest) return text + std::to_string(coins / wan) + gameText("TXT_COIN_WAN");
    return text.empty() && coins > 0 ? std::to_string(coins) : text;
}

std::string durationText(int seconds) {
    std::string text;
    if (seconds >= hourSeconds) text = std::to_string(seconds / hourSeconds) + gameText("TXT_HOUR");
    if (seconds >= minute) text += std::to_string(seconds / minute % minute) + gameText("TXT_MINUTE");
    return text + std::to_string(seconds % minute) + gameText("TXT_SECOND");
}

int daysBetween(int64_t from, int64_t to) {
    const auto dayOf = [](int64_t time) {
        // The division cuts off part hours: an offset of 19800 seconds counts as 5 hours. Each
        // time uses its own offset.
        const int hoursAhead = engine::clock().utcOffset(time) / hourSeconds;
        return (time + hoursAhead * hourSeconds) / daySeconds;
    };
    return static_cast<int>(dayOf(to) - dayOf(from));
}

int rewardDay(int registered, int now) {
    const int days = daysBetween(registered, now);
    return days >= 0 && days < 3 ? days + 1 : 0;
}

int nextOnlineReward(int day, int claimed) {
    constexpr int rewards = 6;
    // Bits run on through the days from bit 1: day 2, reward 1 is bit 7, day 3, reward 6 is bit
    // 18. The day must be at least 1.
    for (int reward = 1; reward <= rewards; ++reward)
        if (!has(claimed, (day - 1) * rewards + reward)) return reward;
    return 0;
}

bool isHalfDayGiftDue(int claimed) {
    // Bit 1 stands for the time before second 43200, bit 2 for the rest of the day.
    return !has(claimed, QXLuaCallCpp::getTodaySeconds() < daySeconds / 2 ? 1 : 2);
}

bool isLevelGiftDue(int claimed, int level) {
    const Json::Value& gifts = JsonConfig::instance()->readJsonConfig("levelup_bonus", true);
    return std::any_of(gifts.begin(), gifts.end(), [=](const Json::Value& gift) {
        // A row with an empty bonus never counts as due.
        return !has(claimed, cellNumber(gift, "id")) && !cellText(gift, "bonus").empty() &&
               cellNumber(gift, "level") <= level;
    });
}
