/*
 * Draws nodes into a window without a screen and hands back the pixels, so that tests can compare
 * colours. One window serves the whole program: googletest opens it before the first test and
 * closes it after the last. draw() therefore works only while tests run. The images made here have
 * known colours to draw with.
 */
#include "tests/support/offscreen.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>

#include "engine/app/window.h"
#include "engine/render/renderer.h"

namespace test {
namespace {

class WithWindow : public testing::Environment {
  public:
    void SetUp() override {
        window = engine::Window::open("test", {pictureWidth, pictureHeight}, engine::WindowMode::headless);
        // If this fails, googletest runs none of the tests.
        ASSERT_TRUE(window);
    }
    void TearDown() override {
        // What the last frame left is released while the window still exists.
        engine::releaseFrameObjects();
        window.reset();
    }
    std::unique_ptr<engine::Window> window;
};

// Registered before main() begins. Googletest owns the object and deletes it, so it must not be
// deleted here.
auto* const environment = static_cast<WithWindow*>(testing::AddGlobalTestEnvironment(new WithWindow));

void keepShot(const Picture& picture) {
    const char* directory = std::getenv("SHOTS");
    const auto* test = testing::UnitTest::GetInstance()->current_test_info();
    if (!directory || !test) return;
    std::string name = std::string(test->test_suite_name()) + "." + test->name();
    // Names of tests with parameters contain slashes, which would be taken for folders. A test
    // that draws twice uses one name for both pictures.
    std::replace(name.begin(), name.end(), '/', '-');
    picture.save(directory + ("/" + name + ".png"));
}

}  // namespace

engine::Colour Picture::at(int x, int y) const {
    // The rows are stored from the bottom up, while y counts from the top: in a picture 10 wide
    // and 100 high, (2, 99) begins at byte 8.
    const size_t pixel = static_cast<size_t>((image_.height - 1 - y) * image_.width + x) * 4;
    return {image_.rgba.at(pixel), image_.rgba.at(pixel + 1), image_.rgba.at(pixel + 2)};
}

Picture draw(engine::Node* node) {
    const engine::Rect area(0, 0, pictureWidth, pictureHeight);
    engine::Renderer& renderer = engine::renderer();
    renderer.beginFrame(area, area);
    node->visit(renderer, {});
    renderer.endFrame();
    Picture picture(environment->window->readFrame());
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
    return engine::Texture::create(plainImage(width, height, colour));
}

engine::Texture* fourColours(int side) {
    engine::Image image = plainImage(side, side, {});
    // With a side of 4, pixel 6 is in column 2 of row 1, so right and above: green. Only three
    // parts are copied; alpha stays that of a default ColourA.
    for (int i = 0; i < side * side; ++i) {
        const bool right = i % side >= side / 2, below = i / side >= side / 2;
        const engine::Colour colour =
            below ? (right ? engine::white : engine::blue) : (right ? engine::green : engine::red);
        const uint8_t parts[] = {colour.r, colour.g, colour.b};
        std::copy_n(parts, 3, &image.rgba[static_cast<size_t>(i) * 4]);
    }
    return engine::Texture::create(image);
}

}  // namespace test

// Has to be in the namespace of Colour for googletest to find it. The parts become int, as bytes
// would print as characters.
void engine::PrintTo(Colour colour, std::ostream* out) {
    *out << int{colour.r} << "," << int{colour.g} << "," << int{colour.b};
}
