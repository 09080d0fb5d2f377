#pragma once
// A fight that the servers have decided is shown in one way, whoever asks for it:
//   if (raiseResultCode(answer.rescode())) watchFight(answer.replay(), FIGHT_BACK_LADDER);
// The player may see it as often as he likes; when he closes it, he is back on the screen named here, which
// opens anew and asks the servers for everything.

class PVPReplay;

enum REPLAY_CLOSEBACK {
    FIGHT_BACK_HUB,
    FIGHT_BACK_POINTS_ARENA,  // shows the titles of both sides
    FIGHT_BACK_LADDER,
    FIGHT_BACK_FRIENDS,
    FIGHT_BACK_ADD_FRIEND,
    FIGHT_BACK_ACTIVITY,
    FIGHT_BACK_OTHER_ACTIVITY,
    // Lies over the running scene, which goes on as it was left: for several fights of one report.
    FIGHT_BACK_UNDERNEATH,
};

void watchFight(const PVPReplay& record, REPLAY_CLOSEBACK back);
