/*
 * Keeps the moment of the end, so left() is a fresh difference at each call, clamped in 64 bits
 * before it narrows to int.
 */
#include "Classes/model/countdown.h"

#include <algorithm>
#include <limits>

#include "Classes/model/game_global.h"

Countdown::Countdown(int64_t seconds)
    : endsAt_(seconds > 0 ? GameGlobal::instance()->getServerTime() + seconds : 0) {}

int Countdown::left() const {
    constexpr int64_t least = std::numeric_limits<int>::min(), most = std::numeric_limits<int>::max();
    return static_cast<int>(std::clamp(endsAt_ - GameGlobal::instance()->getServerTime(), least, most));
}
