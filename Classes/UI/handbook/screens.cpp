/*
 * Registers the handbook screen; its first argument tells whether a script opened it, which
 * decides where leaving leads.
 */
#include "Classes/app/screens.h"

#include "Classes/UI/card/card_art.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/handbook/illustrated_handbook.h"

void addHandbookScreens() {
    addLoadedScreen(screens::handbook, cardPictures, [](const engine::ScreenArguments& arguments) {
        return IllustratedHandbookView::create(engine::argumentAt(arguments, 0).truth());
    });
}
