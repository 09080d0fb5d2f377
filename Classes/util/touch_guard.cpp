/*
 * Holds a plain pointer to the guard, which it does not own: set null before that guard goes.
 */
#include "Classes/util/touch_guard.h"

namespace {

TouchGuard* currentGuard = nullptr;

}  // namespace

TouchGuard& TouchGuard::instance() {
    static TouchGuard nobody;
    return currentGuard ? *currentGuard : nobody;
}

void TouchGuard::set(TouchGuard* guard) { currentGuard = guard; }
