/*
 * Words a season's span by turning both ends into local calendar days and comparing their years.
 */
#include "Classes/UI/events/duel_rules.h"

#include <ctime>

#include "engine/base/clock.h"

namespace {

// Shifts the time first, then reads it as UTC: 1735660800 with an offset of 28800 becomes midnight
// on 2025/1/1.
std::tm localDay(int time) {
    const std::time_t local = std::time_t{time} + engine::clock().utcOffset(time);
    std::tm day{};
    gmtime_r(&local, &day);
    return day;
}

std::string withoutYear(const std::tm& day) {
    return std::to_string(day.tm_mon + 1) + '/' + std::to_string(day.tm_mday);
}

std::string withYear(const std::tm& day) {
    constexpr int firstYear = 1900;
    return std::to_string(day.tm_year + firstYear) + '/' + withoutYear(day);
}

}  // namespace

std::string seasonText(int start, int end) {
    const std::tm first = localDay(start), last = localDay(end);
    return withYear(first) + " ~ " + (first.tm_year == last.tm_year ? withoutYear(last) : withYear(last));
}
