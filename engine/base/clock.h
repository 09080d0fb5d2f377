#pragma once
// The one clock: frame step, milliseconds, date and time zone. Nobody else asks the system.
// In scripted play it starts at a fixed date and moves only when told, so every run is the same.

#include <cstdint>

namespace engine {

class Clock {
  public:
    // Seconds since 1970, UTC.
    int64_t seconds() const { return milliseconds() / 1000; }
    int64_t milliseconds() const;
    // Seconds east of UTC at that moment, where the device is; 0 in scripted play.
    int utcOffset(int64_t moment) const;

    // Time since the last call, for the main loop: measured, or the fixed step in scripted play.
    float frameStep();

    void script(int64_t startSeconds, float step);
    bool scripted() const { return scripted_; }
    // Back to the system's time.
    void followSystem();

  private:
    bool scripted_ = false;
    double scriptedSeconds_ = 0;
    float scriptedStep_ = 0;
    int64_t lastFrame_ = 0;
};

Clock& clock();

}  // namespace engine
