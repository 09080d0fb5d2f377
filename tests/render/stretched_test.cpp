/*
 * Draws panels and progress bars at sizes and shares whose edges can be worked out, and checks
 * pixels on both sides of those edges. The panels use a picture with small marked corners, where a
 * stretched corner shows up as too much red, and one with four colours for a stretched part chosen
 * by hand. The progress cases are rows of a table, run by one parameterised test that sets up a
 * bar and then reads the pixels expected to be shown and hidden.
 */
#include <gtest/gtest.h>

#include "engine/render/nine_slice.h"
#include "engine/render/progress_bar.h"
#include "tests/support/offscreen.h"

namespace engine {
namespace {

using test::draw;
using test::Picture;

SpriteFrame* framed(Texture* texture) { return SpriteFrame::create(texture, Rect({}, texture->size())); }

// 30 by 30: red corners of 5, green elsewhere.
Texture* cornered() {
    Image image = test::plainImage(30, 30, {green, 255});
    const auto outer = [](int i) { return i < 5 || i >= 25; };
    for (int i = 0; i < 900; ++i) {
        // Red goes where column and row are both near an edge, which gives four squares of 5 by 5
        // and leaves the edges between them green.
        if (!outer(i % 30) || !outer(i / 30)) continue;
        image.rgba[static_cast<size_t>(i) * 4] = 255;
        image.rgba[static_cast<size_t>(i) * 4 + 1] = 0;
    }
    return Texture::create(image);
}

TEST(NineSlice, KeepsItsCornersAtAnySize) {
    NineSlice* panel = NineSlice::createWith(framed(cornered()));
    panel->setAnchor({0, 0});
    // Without a given middle part the picture is cut into thirds, so the corner pieces are 10 wide
    // and keep that size. The red stays 5 wide; stretched along with the panel it would reach 5 *
    // 150 / 30 = 25 and cover the pixel at 8, 3.
    panel->setContentSize({150, 100});
    Picture picture = draw(panel);
    for (const int x : {3, 146}) {
        for (const int y : {3, 96}) EXPECT_EQ(picture.at(x, y), red) << x << "," << y;
    }
    EXPECT_EQ(picture.at(8, 3), green);
    EXPECT_EQ(picture.at(140, 92), green);
    EXPECT_EQ(picture.at(151, 50), black);

    // Smaller than its two thirds: the corners share the room.
    panel->setContentSize({10, 10});
    picture = draw(panel);
    EXPECT_EQ(picture.at(1, 1), red);
    EXPECT_EQ(picture.at(8, 8), red);
    EXPECT_EQ(picture.at(4, 4), green);
}

TEST(NineSlice, StretchesThePartThatItIsTold) {
    // Everything right of and below the corner at the upper left is stretched.
    NineSlice* panel = NineSlice::createWith(framed(test::fourColours(20)), {10, 10, 10, 10});
    panel->setAnchor({0, 0});
    panel->setContentSize({100, 100});
    const Picture picture = draw(panel);
    EXPECT_EQ(picture.at(8, 92), red);
    EXPECT_EQ(picture.at(50, 92), green);
    EXPECT_EQ(picture.at(8, 50), blue);
    EXPECT_EQ(picture.at(50, 50), white);
}

struct ProgressCase {
    const char* name;
    ProgressKind kind;
    // The midpoint is a fraction of the picture: the place a bar grows from, or the centre of a
    // turn. A change rate of 0 leaves that direction at full size.
    Vec2 midpoint, changeRate;
    float percentage;
    std::vector<Vec2> shown, hidden;  // of a picture of 100 by 100
};

// For the test's name in reports, which else shows addresses.
void PrintTo(const ProgressCase& progress, std::ostream* out) { *out << progress.name; }

class Progress : public testing::TestWithParam<ProgressCase> {};

TEST_P(Progress, ShowsItsShare) {
    const ProgressCase& expected = GetParam();
    ProgressBar* bar = ProgressBar::create(Sprite::createWith(test::plainTexture(100, 100, {green, 255})));
    bar->setAnchor({0, 0});
    bar->setKind(expected.kind);
    bar->setMidpoint(expected.midpoint);
    bar->setChangeRate(expected.changeRate);
    bar->setPercentage(expected.percentage);
    const Picture picture = draw(bar);
    for (const Vec2 at : expected.shown) {
        EXPECT_EQ(picture.at(int(at.x), int(at.y)), green) << at.x << "," << at.y;
    }
    for (const Vec2 at : expected.hidden) {
        EXPECT_EQ(picture.at(int(at.x), int(at.y)), black) << at.x << "," << at.y;
    }
}

constexpr auto bar = ProgressKind::bar, radial = ProgressKind::radial;
INSTANTIATE_TEST_SUITE_P(
    Kinds, Progress,
    testing::Values(
        ProgressCase{"fromTheLeft", bar, {0, 1}, {1, 0}, 30.5f, {{2, 2}, {29, 97}}, {{32, 2}, {97, 97}}},
        ProgressCase{"fromTheRight", bar, {1, 0}, {1, 0}, 30, {{72, 2}, {97, 97}}, {{2, 2}, {68, 50}}},
        ProgressCase{"fromBelow", bar, {0, 0}, {0, 1}, 30, {{2, 2}, {97, 28}}, {{2, 32}, {97, 97}}},
        ProgressCase{
            "fromTheMiddle", bar, {0.5f, 0.5f}, {1, 0}, 20, {{42, 2}, {58, 97}}, {{38, 2}, {62, 97}}},
        ProgressCase{"full", bar, {0, 1}, {1, 0}, 140, {{2, 2}, {97, 97}}, {}},
        ProgressCase{"empty", bar, {0, 1}, {1, 0}, -5, {}, {{0, 0}, {50, 50}}},
        ProgressCase{"quarterTurn", radial, {0.5f, 0.5f}, {}, 25, {{52, 97}, {97, 52}}, {{97, 47}, {47, 97}}},
        ProgressCase{
            "mostOfATurn", radial, {0.5f, 0.5f}, {}, 80, {{97, 3}, {3, 3}, {3, 50}}, {{3, 97}, {47, 97}}},
        ProgressCase{"wholeTurn", radial, {0.5f, 0.5f}, {}, 100, {{47, 97}, {3, 97}, {97, 3}}, {}}),
    [](const auto& info) { return std::string(info.param.name); });

TEST(ProgressBar, FadesItsSprite) {
    EXPECT_EQ(ProgressBar::create(nullptr), nullptr);
    ProgressBar* bar = ProgressBar::create(Sprite::createWith(test::plainTexture(10, 10, {green, 255})));
    bar->setAnchor({0, 0});
    bar->setPercentage(100);
    // The opacity set on the bar has to reach the sprite inside it: 51 / 255 = 0.2 of green on
    // black.
    bar->setOpacity(51);
    EXPECT_EQ(draw(bar).at(5, 5), (Colour{0, 51, 0}));
}

}  // namespace
}  // namespace engine
