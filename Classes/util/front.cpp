/*
 * Holds the one Front that the core talks to, and opens screens with or without asking first
 * whether their feature is open.
 */
#include "Classes/util/front.h"

#include "Classes/util/fault.h"

namespace {

Front* current = nullptr;

}  // namespace

// With none set, callers get a plain Front whose operations do nothing, so they need no null
// check.
Front& Front::instance() {
    static Front nobody;
    return current ? *current : nobody;
}

void Front::set(Front* front) { current = front; }

void openOrTell(const Screen& screen, const engine::ScreenArguments& arguments) {
    if (isOpenOrTell(screen.feature)) goBackTo(screen, arguments);
}

// Does not look at screen.feature; openOrTell() comes here after its own check.
void goBackTo(const Screen& screen, const engine::ScreenArguments& arguments) {
    if (!engine::openScreen(screen, arguments))
        REPORT_FAULT((std::string("no such screen: ") + screen.name).c_str());
}
