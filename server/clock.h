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
        if (set_) return *set_;
        using namespace std::chrono;
        return duration_cast<std::chrono::milliseconds>(system_clock::now().time_since_epoch()).count();
    }
    int seconds() const { return static_cast<int>(milliseconds() / 1000); }
    // Of several scripted games, the one that is ahead counts.
    void set(std::int64_t milliseconds) { set_ = std::max(set_.value_or(0), milliseconds); }

  private:
    std::optional<std::int64_t> set_;
};

}  // namespace stand_in
