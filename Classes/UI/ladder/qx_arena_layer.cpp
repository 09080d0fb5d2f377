/*
 * Two gates lead to the season and to the ladder, and only the season's depends on a clock.
 * onEnter asks the servers for the time, timeArrived stores it, and secondUpdate carries it on
 * between replies. openSeason reads the result when the gate is tapped. A now_ of 0 stands for no
 * reply yet, and both secondUpdate and openSeason stop at it.
 */
#include "Classes/UI/ladder/qx_arena_layer.h"

#include "Classes/UI/components/gate.h"
#include "Classes/UI/components/page.h"
#include "Classes/model/arena.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/send.h"
#include "Classes/proto/Pvp.pb.h"
#include "Classes/util/lessons.h"

bool QXArenaLayer::init() {
    addPage(this, gameText("ARENA_TITLE"));
    addLessons(this, {due::season, due::ladder});
    addGate(this, {"ui/arena/saiji.png", "ARENA_SEASON", "ARENA_SEASON_ABOUT", Gate::left},
            [this] { openSeason(); });
    addGate(this, {"ui/arena/tianti.png", "ARENA_LADDER", "ARENA_LADDER_ABOUT", Gate::right},
            [] { openOrTell(screens::ladder); });
    onReply<MessageId::PointPVPStartTime>(this, &QXArenaLayer::timeArrived);
    schedule("second", 1, [this](float) { secondUpdate(); });
    return true;
}

void QXArenaLayer::onEnter() {
    Layer::onEnter();
    sendMessage(MessageId::AskSeasonTime);
}

// While the season rests, each minute may be the one in which it opens.
void QXArenaLayer::secondUpdate() {
    constexpr int minute = 60;
    if (now_ == 0) return;
    ++now_;
    if (!open_ && now_ % minute == 0) sendMessage(MessageId::AskSeasonTime, nullptr, {Await::never});
}

void QXArenaLayer::timeArrived(const PointPVPStartTime& time) {
    open_ = !time.shutdown();
    start_ = static_cast<int>(time.starttick() / 1000);
    // Each reply replaces the seconds counted here, so an error of the local count lasts only
    // until the next one.
    now_ = static_cast<int>(time.currenttime() / 1000);
}

int QXArenaLayer::minutesToWait(int start, int now) {
    constexpr int rest = 1800, week = 604800, lastRest = week - rest;
    int64_t wait = 0;
    const int64_t opens = int64_t{start} - now + rest;
    // With now 600 seconds after start, opens is 1200, which gives 20 minutes. At 603600 seconds
    // after it, the last half hour of the week has begun: -601800 + 604800 = 3000, or 50 minutes.
    // In between, wait stays 0 and the result is 1. The sums are 64 bits wide so that times near
    // the end of int do not overflow.
    if (now > int64_t{start} + lastRest)
        wait = opens + week;
    else if (opens > 0)
        wait = opens;
    return std::max(static_cast<int>(wait % 3600 / 60), 1);
}

void QXArenaLayer::openSeason() {
    if (!isOpenOrTell(screens::pointsArena.feature)) return;
    // The reply only fills the fields and opens nothing, so the player has to tap again.
    if (now_ == 0) return void(sendMessage(MessageId::AskSeasonTime));
    if (!open_) return popTip(gameText("POINT_PVP_NEXT_TIME", {minutesToWait(start_, now_)}));
    arena().setArenaPopImgFlag(false);
    openOrTell(screens::pointsArena);
}
