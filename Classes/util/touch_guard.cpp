#include "Classes/util/touch_guard.h"

namespace {

TouchGuard* current = nullptr;

}  // namespace

TouchGuard& TouchGuard::instance() {
    static TouchGuard nobody;
    return current ? *current : nobody;
}

void TouchGuard::set(TouchGuard* guard) { current = guard; }
