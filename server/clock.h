// The servers' clock. The system's, until a scripted game sets it; then it stands still between settings,
// so that the same script always sees the same times.
#pragma once

#include <algorithm>
#include <chrono>
#include <cstdint>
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
    // Of several scripted games, the one that is ahead counts.
    void set(std::int64_t milliseconds) { set_ = std::max(set_.value_or(0), milliseconds); }
    // From now on it is so much later than any game says.
    void skip(std::int64_t milliseconds) { ahead_ += milliseconds; }

  private:
    std::int64_t ahead_ = 0;
    std::optional<std::int64_t> set_;
};

}  // namespace stand_in
