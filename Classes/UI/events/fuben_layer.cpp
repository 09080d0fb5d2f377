/*
 * Shows two gates, the school's dungeons and the world boss, and opens either only if its feature
 * is available.
 */
#include "Classes/UI/events/fuben_layer.h"

#include "Classes/UI/components/gate.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/events/ji_neng_fu_ben_layer.h"

bool FubenLayer::init() {
    addPage(this, gameText("DUNGEONS_TITLE"));
    addGate(this, {"ui/huodongfuben/huodong_0.png", "DUNGEONS_SCHOOL", "DUNGEONS_SCHOOL_ABOUT", Gate::left},
            [this] { openSchool(); });
    addGate(this, {"ui/huodongfuben/huodong_1.png", "DUNGEONS_RAID", "DUNGEONS_RAID_ABOUT", Gate::right},
            [this] { openRaid(); });
    return true;
}

void FubenLayer::openSchool() {
    constexpr int overMenu = 2;
    // The dungeons are laid over this page as a child, so closing them brings the player back
    // here; the boss is a screen of its own.
    if (isOpenOrTell(Feature::schoolOfStrategy)) addChild(JiNengFuBenLayer::create(), overMenu);
}

void FubenLayer::openRaid() { openOrTell(screens::worldBoss, {0}); }
