#include "Classes/util/front.h"

namespace {

Front* current = nullptr;

}  // namespace

Front& Front::instance() {
    static Front nobody;
    return current ? *current : nobody;
}

void Front::set(Front* front) { current = front; }
