/*
 * Draws lines, curves and fills through a small node and checks single pixels of the result. Half
 * transparent colours are used where a pixel could be covered twice, because a second layer would
 * show as a brighter colour. The callback given by a test is kept in the node and runs when the
 * node is drawn.
 */
#include "engine/render/shapes.h"

#include <gtest/gtest.h>

#include "tests/support/offscreen.h"

namespace engine {
namespace {

class Drawing : public Node {
  public:
    explicit Drawing(std::function<void(Shapes&)> how) : how_(std::move(how)) {}
    void draw(Renderer& renderer, const Affine& world) override {
        // Made anew for each drawing, since it is bound to the renderer and to the node's place in
        // the window at that time.
        Shapes shapes(renderer, world);
        how_(shapes);
    }

  private:
    std::function<void(Shapes&)> how_;
};

test::Picture drawn(std::function<void(Shapes&)> how) {
    auto* node = new Drawing(std::move(how));
    // Hands the reference that comes with new to the frame; without this the node would leak.
    node->autorelease();
    return test::draw(node);
}

TEST(Shapes, OutlinesAreClosedAtTheCornersAndDrawnOnce) {
    const auto picture = drawn([](Shapes& shapes) {
        // A width of 4 lies half on either side of the edge, so the lower line covers 18 to 22. An
        // alpha of 102 is 0.4 and gives 102 on black; corners covered twice would show 163.
        shapes.rect({20, 20, 60, 40}, {{0, 255, 255, 102}, 4});
    });
    const Colour line{0, 102, 102};
    EXPECT_EQ(picture.at(18, 18), line);
    EXPECT_EQ(picture.at(81, 61), line);
    EXPECT_EQ(picture.at(50, 19), line);
    EXPECT_EQ(picture.at(50, 17), black);
    EXPECT_EQ(picture.at(50, 40), black);
}

TEST(Shapes, CurvesPassBelowTheirControlPoint) {
    const auto picture = drawn([](Shapes& shapes) {
        // The middle of the curve is at 10 / 4 + 110 / 2 + 10 / 4 = 60, half way to the control
        // point, and a width of 3 covers about 58.5 to 61.5.
        shapes.bezier({10, 10}, {60, 110}, {110, 10}, {{white, 255}, 3});
    });
    EXPECT_EQ(picture.at(60, 59), white);
    EXPECT_EQ(picture.at(60, 70), black);
    EXPECT_EQ(picture.at(60, 50), black);
}

TEST(Shapes, FillsAStripAroundAHole) {
    // The window but for a rectangle, as a step of the tutorial dims it.
    const auto picture = drawn([](Shapes& shapes) {
        const float w = 200, h = 150;
        // Points alternate between the hole and the window's edge, each making a triangle with the
        // two before it. The first two come again at the end to close the ring. The pixel at 20,
        // 20 lies on that seam: a gap would leave it black and an overlap would make it brighter
        // than 51.
        shapes.fillStrip(
            {{40, 40}, {0, 0}, {80, 40}, {w, 0}, {80, 70}, {w, h}, {40, 70}, {0, h}, {40, 40}, {0, 0}},
            {255, 0, 0, 51});
    });
    EXPECT_EQ(picture.at(60, 55), black);
    for (const int x : {20, 100, 190}) EXPECT_EQ(picture.at(x, 20), (Colour{51, 0, 0})) << x;
    EXPECT_EQ(picture.at(60, 100), (Colour{51, 0, 0}));
}

TEST(Shapes, DegenerateLinesDrawNothing) {
    const auto picture = drawn([](Shapes& shapes) {
        // A line without length has no direction in which to give it a width, and the path has no
        // first point to close to.
        shapes.line({50, 50}, {50, 50}, {{white, 255}, 10});
        shapes.path({}, {{white, 255}, 10}, true);
    });
    EXPECT_EQ(picture.at(50, 50), black);
}

}  // namespace
}  // namespace engine
