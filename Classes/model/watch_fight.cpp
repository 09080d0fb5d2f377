/*
 * Opens the fight screen with the packed record and the screen to return to.
 */
#include "Classes/model/watch_fight.h"

#include "Classes/net/frame.h"
#include "Classes/proto/Pvp.pb.h"
#include "Classes/util/front.h"

void watchFight(const PVPReplay& record, REPLAY_CLOSEBACK back) {
    openOrTell(screens::fight, {writeBody(record), back});
}
