// Scripted play taps every button of every screen: tests/play/online/buttons_*.txt.

#include <gtest/gtest.h>

#include <filesystem>
#include <set>

#include "Classes/app/screens.h"
#include "engine/app/screen_names.h"
#include "engine/io/files.h"

namespace {

std::string buttonScripts() {
    std::string all;
    for (const auto& script : std::filesystem::directory_iterator(SCRIPTS))
        if (script.path().filename().string().rfind("buttons_", 0) == 0)
            all += engine::files().readText(script.path());
    return all;
}

TEST(Screens, AllHaveTheirButtonsTried) {
    const std::set<std::string> others{"FriendControler",  // asks for a friendship, and shows nothing
                                       "QXGuide",
                                       "GuideOpen",  // lessons, and their switch
                                       "QXLevelUpEffectLayer",
                                       "QXMissionCompleteEffectLayer",  // go by themselves
                                       "GuildGuardConfigScene",
                                       "GuildCombatScene",
                                       "QXPVPScene",  // open by taps there: they need a thing
                                       "Workbench",
                                       "Melee"};  // no player sees them
    addScreens();
    const std::string scripts = buttonScripts();
    for (const std::string& name : engine::screenNames())
        EXPECT_TRUE(others.count(name) || scripts.find(' ' + name) != std::string::npos) << name;
}

}  // namespace
