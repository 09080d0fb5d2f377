/*
 * Registers the mission screens with the engine. Two of them create panels, while opening
 * QXMissionCompleteEffectLayer builds an effect from its first argument, read as an integer, and
 * hands it to effects() instead of creating a page.
 */
#include "Classes/app/screens.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/mission/daily_mission_panel.h"
#include "Classes/UI/mission/mission_complete_effect.h"
#include "Classes/UI/mission/mission_panel.h"

void addMissionScreens() {
    addLoadedScreen(screens::missions, noPictures, [](const auto&) { return QXMissionPanel::create(); });
    addLoadedScreen(screens::dailyMissions, noPictures,
                    [](const auto&) { return QXDailyMissionPanel::create(); });
    engine::addScreen("QXMissionCompleteEffectLayer", [](const engine::ScreenArguments& arguments) {
        effects().addEffect(QXMissionCompleteEffectLayer::create(engine::argumentAt(arguments, 0).integer()));
    });
}
