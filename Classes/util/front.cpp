#include "Classes/util/front.h"

#include "Classes/config/txt_config.h"

namespace {

Front* current = nullptr;

}  // namespace

Front& Front::instance() {
    static Front nobody;
    return current ? *current : nobody;
}

void Front::set(Front* front) { current = front; }

void openOrTell(const std::string& screen, const engine::ScreenArguments& arguments) {
    if (!engine::openScreen(screen, arguments)) popTip(gameText("TXT_NOT_BUILT"));
}
