/*
 * Adds the tabs of the two screens with one marked open; a tap opens the screen of the tapped tab.
 */
#include "Classes/UI/profile/player_tabs.h"

#include "Classes/config/txt_config.h"
#include "Classes/util/front.h"

Tabs* addPlayerTabs(engine::Node* screen, PlayerTab open) {
    return addTabs(
        screen, {gameText("TAB_PLAYER"), gameText("GMENU_SETTING")},
        [=](int tab) {
            openOrTell(tab == static_cast<int>(PlayerTab::page) ? screens::me : screens::settings);
        },
        static_cast<int>(open));
}
