// The servers' clock. The system's, until a scripted game sets it; then it stands still between settings,
// so that the same script always sees the same times.
#pragma once

#include <algorithm>
#include <chrono>
#include <cstdint>
#include <ctime>
#include <optional>

namespace stand_in {

class Clock {
  public:
    std::int64_t milliseconds() const {
        using namespace std::chrono;
        const auto now = duration_cast<std::chrono::milliseconds>(system_clock::now().time_since_epoch());
        return set_.value_or(now.count()) + ahead_;
    }
    int seconds() const { return static_cast<int>(milliseconds() / 1000); }

    // Days begin at midnight where the machine stands; a scripted game stands at UTC.
    int hoursAhead(int moment) const {
        if (set_) return 0;
        const std::time_t time = moment;
        std::tm local{};
        localtime_r(&time, &local);
        return static_cast<int>(local.tm_gmtoff / kHour);
    }
    int hoursAhead() const { return hoursAhead(seconds()); }
    int dayOf(int moment) const { return (moment + hoursAhead(moment) * kHour) / kDay; }
    int today() const { return dayOf(seconds()); }
    int secondOfDay(int moment) const { return (moment + hoursAhead(moment) * kHour) % kDay; }
    int secondOfDay() const { return secondOfDay(seconds()); }
    // Seconds until the end of something that lasts no longer than `most`. More would mean that the clock has
    // been set back since it began, and nobody waits until it has caught up.
    int left(std::int64_t end, int most) const {
        const std::int64_t left = end - seconds();
        return left > most ? 0 : static_cast<int>(std::max<std::int64_t>(left, 0));
    }
    // 0 for a moment that lies ahead: it was kept before the clock was set back.
    int past(int moment) const { return moment > seconds() ? 0 : moment; }

    // Of several scripted games, the one that is ahead counts.
    void set(std::int64_t milliseconds) { set_ = std::max(set_.value_or(0), milliseconds); }
    // From now on it is so much later than any game says.
    void skip(std::int64_t milliseconds) { ahead_ += milliseconds; }
    std::int64_t ahead() const { return ahead_; }

    static constexpr int kHour = 3600, kDay = 24 * kHour;

  private:
    std::int64_t ahead_ = 0;
    std::optional<std::int64_t> set_;
};

}  // namespace stand_in
