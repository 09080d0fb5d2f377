/*
 * Plays the animation for a completed mission with a band below it that bears the mission's title.
 */
#include "Classes/UI/mission/mission_complete_effect.h"

#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/mission/mission_panel.h"
#include "Classes/config/qx_res_mgr.h"
#include "engine/app/director.h"

bool QXMissionCompleteEffectLayer::init(int mission) {
    constexpr int folder = 112;
    constexpr float height = 0.6f, nameBelow = 150, room = 700;
    // Must succeed before anything else, as animation_ is placed right after it.
    if (!AnimatedEffect::init(QXResouce_GetResoucePath(folder) + "missionComplete.sam")) return false;
    const engine::Size window = engine::director().windowSize();
    animation_->setPosition({window.width / 2, window.height * height});
    engine::Node* band = createBand(titleOfMission(mission), look::heading);
    band->setAnchor({0.5f, 0.5f});
    band->setPosition(animation_->position() - engine::Vec2{0, nameBelow});
    // Only ever shrinks: a band 1000 wide is scaled to 0.7, one of 500 stays as it is.
    band->setScale(std::min(1.0f, room / band->contentSize().width));
    addChild(band);
    return true;
}

void QXMissionCompleteEffectLayer::play() { animation_->playSection("zjtg"); }
