/*
 * Shows a page with tabs and a line saying that there are no achievements; it reads no achievement
 * data.
 */
#include "Classes/UI/profile/archivment_list.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/components/tabs.h"
#include "Classes/model/game_global.h"

bool ArchivmentList::init() {
    // Index of this page in both pages and the captions, which must keep the same order: tab 0
    // opens screens::me and tab 2 the rankings.
    constexpr int here = 1;
    constexpr Screen pages[] = {screens::me, screens::achievements, screens::rankings};
    constexpr engine::Size size{960, 640};
    constexpr engine::Vec2 middle{512, 350};
    global().setScreenDesign();
    addBackdrop(this, "ui/public/bg2");
    addSides(this, "MainCity");
    addCloseButton(this);
    addTabs(
        this, {gameText("TAB_PLAYER"), gameText("TAB_ACHIEVEMENTS"), gameText("TOP_TITLE")},
        [=](int tab) { openOrTell(pages[tab]); }, here);
    addPanel(this, middle, size);
    addText(this, gameText("ACHIEVEMENTS_NONE"), middle, look::heading);
    return true;
}
