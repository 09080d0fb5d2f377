#pragma once
// The boss whom all players fight, and when they may. The rules stand in "client_config".

#include "Classes/model/countdown.h"

// As the servers told last.
struct WorldBoss {
    int id = 0;  // his script id
    int hp = 2000000000, hpMax = 2000000000;
    int type = 0;  // of the screen that his battle leads back to
};
WorldBoss& worldBoss();

struct BossRaid {
    static constexpr int rules = 14;  // their row

    bool open = true;
    Countdown change;  // until it ends, or begins
    // Not once he has fallen.
    bool isOn() const { return open && worldBoss().hp > 0; }
};
BossRaid bossRaid();
