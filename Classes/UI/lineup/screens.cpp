/*
 * Registers the line-up under its screen name; a first argument that isn't empty names the screen
 * to go back to, and the remaining ones go with it.
 */
#include "Classes/app/screens.h"

#include "Classes/UI/card/card_art.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/lineup/qx_card_choose_layer.h"

void addLineUpScreens() {
    addLoadedScreen(screens::lineUp, cardPictures, [](const engine::ScreenArguments& arguments) {
        QXCardChooseLayer* lineUp = QXCardChooseLayer::create();
        const std::string& back = engine::argumentAt(arguments, 0).text();
        if (!back.empty()) lineUp->setWayBack(back, {arguments.begin() + 1, arguments.end()});
        return lineUp;
    });
}
