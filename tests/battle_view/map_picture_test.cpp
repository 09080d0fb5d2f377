/*
 * Checks that the ground takes the colours of whoever holds the cities. The fixture writes two
 * plain pictures and a mask for each of two cities, mapChange() is told which cities are the
 * player's, and sides() reads one pixel from either half. The first change shows at once; later
 * ones are loaded beside the game and have to be waited for.
 */
#include "Classes/battle/view/map_picture.h"

#include <gtest/gtest.h>

#include "engine/io/files.h"
#include "tests/io/game_thread.h"
#include "tests/support/device.h"
#include "tests/support/offscreen.h"

namespace {

using engine::ColourA;

constexpr int width = 200, height = 150;
constexpr ColourA enemys{200, 0, 0, 255}, players{0, 200, 0, 255};

class Ground : public Device {
  protected:
    Ground() {
        const std::string folder = engine::files().writableDirectory();
        engine::writePng(folder + "m_under.jpg", test::plainImage(width, height, enemys));
        engine::writePng(folder + "m_up.jpg", test::plainImage(width, height, players));
        // One city has the left half, the other the right one.
        for (const int city : {1, 2}) {
            engine::Image mask = test::plainImage(width, height, {255, 255, 255, 0});
            // The remainder is the column: pixel 250 lies in column 50, left of 100, and so
            // belongs to city 1.
            for (int pixel = 0; pixel < width * height; ++pixel)
                if ((pixel % width < width / 2) == (city == 1)) mask.rgba[pixel * 4 + 3] = 255;
            engine::writePng(folder + "m_mask_0" + std::to_string(city) + ".png", mask);
        }
        ground = MapPicture::create(folder + "m.tmx");
    }
    std::pair<engine::Colour, engine::Colour> sides() {
        const test::Picture picture = test::draw(ground);
        return {picture.at(20, 20), picture.at(width - 20, 20)};
    }
    engine::Ref<MapPicture> ground;
};

TEST_F(Ground, TakesTheColoursOfWhoHoldsTheCities) {
    const engine::Colour red = enemys.opaque(), green = players.opaque();
    const std::pair leftIsPlayers(green, red), rightIsPlayers(red, green), allIsPlayers(green, green);
    ground->mapChange({1});
    EXPECT_EQ(sides(), leftIsPlayers);
    // The next pictures are fetched beside the game; what is there stays until they have come.
    ground->mapChange({1, 2});
    EXPECT_EQ(sides(), leftIsPlayers);
    EXPECT_TRUE(stepUntil([&] {
        runFrames(1);
        return sides() == allIsPlayers;
    }));
    ground->mapChange({1});
    // Called before the pictures for {1} can have been shown, so the later wish must win over the
    // one still on its way.
    ground->mapChange({2});
    EXPECT_TRUE(stepUntil([&] {
        runFrames(1);
        return sides() == rightIsPlayers;
    }));
}

}  // namespace
