#pragma once
// When all players fight the world boss. The rules stand in "client_config".

#include "Classes/model/countdown.h"

struct BossRaid {
    static constexpr int rules = 14;  // their row

    bool open = true;
    Countdown change;  // until it ends, or begins
};
BossRaid bossRaid();
