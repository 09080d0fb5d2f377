/*
 * Tells the time from one of two sources: the system's clocks, or a scripted time that moves by a
 * fixed step at each frameStep(). script() switches to the second and followSystem() back to the
 * first. Dates come from the system clock, frame steps from the steady one, which cannot run
 * backwards.
 */
#include "engine/base/clock.h"

#include <algorithm>
#include <chrono>
#include <ctime>

namespace engine {
namespace {

int64_t steadyMicroseconds() {
    using namespace std::chrono;
    return duration_cast<microseconds>(steady_clock::now().time_since_epoch()).count();
}

// A frame that took longer (debugger, suspended device) must not fling the game forward.
constexpr float longestStep = 1.0f;

}  // namespace

int64_t Clock::milliseconds() const {
    using namespace std::chrono;
    // Adding a half rounds to the nearest millisecond: 2016.6 becomes 2017.
    if (scripted_) return static_cast<int64_t>(scriptedSeconds_ * 1000.0 + 0.5);
    return duration_cast<std::chrono::milliseconds>(system_clock::now().time_since_epoch()).count();
}

int Clock::utcOffset(int64_t moment) const {
    if (scripted_) return 0;
    const std::time_t time = moment;
    std::tm local{};
    localtime_r(&time, &local);
    return static_cast<int>(local.tm_gmtoff);
}

float Clock::frameStep() {
    if (scripted_) {
        scriptedSeconds_ += scriptedStep_;
        return scriptedStep_;
    }
    const int64_t now = steadyMicroseconds();
    // Zero marks that no frame came before, so the first step is 0, not the steady clock's whole
    // count.
    const float step = lastFrame_ ? static_cast<float>(now - lastFrame_) / 1e6f : 0.0f;
    lastFrame_ = now;
    return std::min(step, longestStep);
}

void Clock::script(int64_t startSeconds, float step) {
    scripted_ = true;
    scriptedSeconds_ = static_cast<double>(startSeconds);
    scriptedStep_ = step;
}

void Clock::followSystem() {
    scripted_ = false;
    lastFrame_ = 0;
}

Clock& clock() {
    static Clock shared;
    return shared;
}

}  // namespace engine
