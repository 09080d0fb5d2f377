#include "engine/app/window.h"

#include <gtest/gtest.h>

#include <cstdlib>

namespace engine {
namespace {

// On this driver everything works, but for eyes: it is what the library falls back to without a display.
TEST(Window, IsRefusedWhereNobodyWouldSeeIt) {
    ::setenv("SDL_VIDEODRIVER", "offscreen", 1);
    EXPECT_FALSE(Window::open("unseen", {64, 64}, WindowMode::visible));
}

}  // namespace
}  // namespace engine
