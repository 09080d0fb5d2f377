#include "tests/support/offscreen.h"

#include <dlfcn.h>
#include <gtest/gtest.h>
#include <link.h>

#include <cstdlib>

#include "engine/app/window.h"
#include "engine/render/renderer.h"

namespace test {
namespace {

// The graphics driver is unloaded with the window; what it leaks could then no longer be told from our own.
int keepLoaded(dl_phdr_info* library, size_t, void*) {
    if (*library->dlpi_name) dlopen(library->dlpi_name, RTLD_NOW | RTLD_NOLOAD | RTLD_NODELETE);
    return 0;
}

engine::Window& window() {
    static const std::unique_ptr<engine::Window> shared = [] {
        auto opened =
            engine::Window::open("test", {pictureWidth, pictureHeight}, engine::WindowMode::headless);
        if (!opened) std::abort();
        dl_iterate_phdr(keepLoaded, nullptr);
        return opened;
    }();
    return *shared;
}

void keepShot(const Picture& picture) {
    const char* directory = std::getenv("SHOTS");
    const auto* test = testing::UnitTest::GetInstance()->current_test_info();
    if (directory && test)
        picture.save(std::string(directory) + "/" + test->test_suite_name() + "." + test->name() + ".png");
}

}  // namespace

engine::Colour Picture::at(int x, int y) const {
    const size_t pixel = static_cast<size_t>((image_.height - 1 - y) * image_.width + x) * 4;
    return {image_.rgba.at(pixel), image_.rgba.at(pixel + 1), image_.rgba.at(pixel + 2)};
}

void openWindow() { window(); }

Picture draw(engine::Node* node) {
    openWindow();
    const engine::Rect area(0, 0, pictureWidth, pictureHeight);
    engine::Renderer& renderer = engine::renderer();
    renderer.beginFrame(area, area);
    node->visit(renderer, {});
    renderer.endFrame();
    Picture picture(window().readFrame());
    keepShot(picture);
    return picture;
}

engine::Image plainImage(int width, int height, engine::ColourA colour) {
    engine::Image image;
    image.width = width;
    image.height = height;
    for (int i = 0; i < width * height; ++i) {
        for (const uint8_t part : {colour.r, colour.g, colour.b, colour.a}) image.rgba.push_back(part);
    }
    return image;
}

engine::Texture* plainTexture(int width, int height, engine::ColourA colour) {
    openWindow();
    return engine::Texture::create(plainImage(width, height, colour));
}

}  // namespace test
