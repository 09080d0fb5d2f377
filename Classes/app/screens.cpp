/*
 * Registers the workbench by name, with a function that creates it.
 */
#include "Classes/app/screens.h"

#include "Classes/UI/workbench/workbench.h"
#include "engine/app/screens.h"

void addScreens() {
    engine::addScreen("Workbench", [] { return Workbench::create(); });
}
