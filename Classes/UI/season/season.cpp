/*
 * Tells from the seconds to a season's end which phase it is in, and puts that into words.
 * SeasonClock::at picks the phase and what is left of it, and text() builds the caption and the
 * units from these two. Ranks are turned into places here as well.
 */
#include "Classes/UI/season/season.h"

#include <algorithm>
#include <limits>

#include "Classes/UI/components/look.h"
#include "Classes/UI/components/markup.h"
#include "Classes/config/txt_config.h"

namespace {

constexpr int64_t minute = 60, hour = 60 * minute, day = 24 * hour;
constexpr int64_t exchangeLasts = day, closedBeforeEnd = 30 * minute;

// Indexed by SeasonPhase, so the order has to follow the enum.
constexpr const char* captions[] = {"", "SEASON_FIGHTS", "SEASON_EXCHANGE", "SEASON_CLOSING"};

std::string amount(int64_t number, const char* unit) {
    constexpr int size = 24;
    return literalText(std::to_string(number), size, look::golden) +
           literalText(gameText(unit), size, look::cream);
}

}  // namespace

// Clamped before the 1 is added, so the largest int cannot overflow. Rank 0 gives place 1; -1 and
// -7 both give 0.
int placeAt(int rank) { return std::clamp(rank, -1, std::numeric_limits<int>::max() - 1) + 1; }

// The longest remainder is tested first. With 90000 seconds the fights last another 3600; with
// 5000 the exchange lasts another 3200.
SeasonClock SeasonClock::at(int64_t untilEnd) {
    if (untilEnd < 0) return {};
    if (untilEnd >= exchangeLasts) return {SeasonPhase::fights, untilEnd - exchangeLasts};
    if (untilEnd >= closedBeforeEnd) return {SeasonPhase::exchange, untilEnd - closedBeforeEnd};
    return {SeasonPhase::closing, untilEnd};
}

std::string SeasonClock::text() const {
    constexpr int size = 22;
    if (phase == SeasonPhase::unknown) return {};
    const bool inDays = phase == SeasonPhase::fights;
    // Outside the fights, leading units of zero are dropped: 3200 seconds give 53 minutes and 20
    // seconds.
    const bool inHours = inDays || left >= hour;
    std::string text = literalText(gameText(captions[static_cast<int>(phase)]) + ' ', size, look::cream);
    if (inDays) text += amount(left / day, "TXT_DAY");
    if (inHours) text += amount(left % day / hour, "TXT_HOUR");
    if (inHours || left >= minute) text += amount(left % hour / minute, "TXT_MINUTE");
    return text + amount(left % minute, "TXT_SECOND");
}
