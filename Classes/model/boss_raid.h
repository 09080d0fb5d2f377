#pragma once
// When all players fight the world boss. The rules stand in "client_config".

struct BossRaid {
    static constexpr int rules = 14;  // their row

    bool open = true;
    int secondsLeft = 0;  // until it ends, or begins
};
BossRaid bossRaid();
