#include "Classes/app/screens.h"

#include "Classes/UI/workbench/workbench.h"
#include "engine/app/director.h"
#include "engine/app/screens.h"

void addWorkbench() {
    engine::addScreen("Workbench", [](const engine::ScreenArguments&) {
        engine::director().replaceScene(Workbench::create());
    });
}
