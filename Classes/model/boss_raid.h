#pragma once
// When all players fight the world boss. The rules stand in "client_config".

#include "Classes/model/countdown.h"
#include "Classes/model/game_global.h"

struct BossRaid {
    static constexpr int rules = 14;  // their row

    bool open = true;
    Countdown change;  // until it ends, or begins
    // Not once he has fallen.
    bool isOn() const { return open && global().getWorldBossCurHP() > 0; }
};
BossRaid bossRaid();
