/*
 * Registers two screens by name: one replaces the scene with a new workbench, the other opens a
 * melee whose squad count comes from the first argument.
 */
#include "Classes/app/screens.h"

#include "Classes/UI/workbench/workbench.h"
#include "engine/app/director.h"
#include "engine/app/screens.h"

void addWorkbench() {
    engine::addScreen("Workbench", [](const engine::ScreenArguments&) {
        engine::director().replaceScene(Workbench::create());
    });
    engine::addScreen("Melee", [](const engine::ScreenArguments& arguments) {
        constexpr int all = 12;
        workbench::openMelee(engine::argumentAt(arguments, 0).integer(all));
    });
}
