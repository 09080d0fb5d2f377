/*
 * Registers the everyday screens in two ways: three are loaded as screens of their own, five are
 * windows laid over the running scene once their pictures are there. A window of the second kind
 * holds a main layer dialog mark from the moment it is asked for until it has been added.
 */
#include "Classes/app/screens.h"

#include "Classes/UI/card/card_art.h"
#include "Classes/UI/components/loading_ui.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/everyday/billboard_layer.h"
#include "Classes/UI/everyday/everyday_layer.h"
#include "Classes/UI/everyday/qian_dao_panel.h"
#include "Classes/UI/everyday/qx_allian_layer.h"
#include "Classes/UI/everyday/qx_daily_activity_layer.h"
#include "Classes/UI/everyday/qx_first_week_layer.h"
#include "Classes/model/game_global.h"
#include "engine/app/director.h"

namespace {

// Over whatever screen is up.
template <class Window>
void addWindowScreen(const std::string& name, std::vector<unsigned> (*pictures)(), int z = 2000) {
    engine::addScreen(name, [=](const engine::ScreenArguments&) {
        engine::Scene* scene = engine::director().runningScene();
        // Leaves before the mark is set, because nothing would take it away again.
        if (!scene) return;
        // The hub's tutorials wait from now on.
        global().addMainLayerPopDlg();
        // Captures by value, since it may run after the opening function has returned. The mark is
        // removed outside the if, so that a window that could not be created gives it back too.
        const auto show = [=] {
            if (Window* window = Window::create()) scene->addChild(window, z);
            global().removeMainLayerPopDlg();
        };
        whenLoaded(scene, pictures(), show, LoadingUI::ShowType::spinner);
    });
}

std::vector<unsigned> newsPictures() { return {newsGroup}; }

}  // namespace

void addEverydayScreens() {
    // One below the default of 2000, so the other windows registered here cover the news.
    constexpr int belowDialogs = 1999;
    addLoadedScreen(screens::advice, noPictures, [](const auto&) { return QXEveryDayLayer::create(); });
    addLoadedScreen(screens::help, noPictures, [](const auto&) { return QXHelpLayer::create(); });
    addLoadedScreen("QXAllianScene", noPictures, [](const auto&) { return QXAllianLayer::create(); });
    addWindowScreen<QXWalkThroughLayer>("QXWalkThroughLayer", noPictures);
    addWindowScreen<BillboardLayer>(screens::news, newsPictures, belowDialogs);
    addWindowScreen<QXQianDaoPanel>("QXQianDaoPanel", cardPictures);
    addWindowScreen<QXFirstWeekLayer>(screens::firstWeek, noPictures);
    addWindowScreen<QXDailyActivityLayer>("QXDailyActivityLayer", cardPictures);
}
