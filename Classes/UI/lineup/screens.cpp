#include "Classes/app/screens.h"

#include "Classes/UI/card/card_art.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/lineup/qx_card_choose_layer.h"

void addLineUpScreens() {
    addLoadedScreen(screens::lineUp, cardPictures, [](const auto&) { return QXCardChooseLayer::create(); });
}
