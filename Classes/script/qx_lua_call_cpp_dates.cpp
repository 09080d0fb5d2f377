// Times of day as the server's players read them. The server tells how many hours it is ahead of UTC.

#include <ctime>

#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/script/qx_lua_call_cpp.h"

namespace {

constexpr int64_t secondsADay = 86400, secondsAnHour = 3600;

int64_t serverOffset() { return attribute(ACTOR_PROP_UTC_OFFSET) * secondsAnHour; }

int64_t withinDay(int64_t seconds) { return (seconds % secondsADay + secondsADay) % secondsADay; }

std::string clockText(int64_t seconds) {
    const auto time = static_cast<std::time_t>(withinDay(seconds));
    std::tm fields{};
    gmtime_r(&time, &fields);
    char text[9];
    std::strftime(text, sizeof text, "%H:%M:%S", &fields);
    return text;
}

std::string monthAndDay(int64_t seconds) {
    const auto time = static_cast<std::time_t>(seconds);
    std::tm fields{};
    gmtime_r(&time, &fields);
    return std::to_string(fields.tm_mon + 1) + "." + std::to_string(fields.tm_mday);
}

}  // namespace

int QXLuaCallCpp::getTodaySeconds() {
    return static_cast<int>(withinDay(GameGlobal::instance()->getServerTime() + serverOffset()));
}

// Moments are told as the server's clocks show them.
std::string QXLuaCallCpp::getLeftHour(int moment) {
    return clockText(moment - serverOffset() - GameGlobal::instance()->getServerTime());
}

std::string QXLuaCallCpp::getLeftZeroHour() { return getLeftHour(0); }

void QXLuaCallCpp::setArenaPointOpenTime(int start, int days) {
    seasonStart_ = start;
    seasonDays_ = days;
}

std::string QXLuaCallCpp::getArenaPointOpenTime() {
    return monthAndDay(seasonStart_) + "~" + monthAndDay(seasonStart_ + seasonDays_ * secondsADay);
}
