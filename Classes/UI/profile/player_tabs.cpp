#include "Classes/UI/profile/player_tabs.h"

#include "Classes/config/txt_config.h"
#include "Classes/util/front.h"

Tabs* addPlayerTabs(engine::Node* screen, PlayerTab open) {
    constexpr const char* screens[] = {"MainCity", "SettingScene"};
    return addTabs(
        screen, {gameText("TAB_PLAYER"), gameText("GMENU_SETTING")},
        [=](int tab) { openOrTell(screens[tab]); }, static_cast<int>(open));
}
