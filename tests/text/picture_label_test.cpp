/*
 * Checks the two labels that take their characters from pictures: BitmapLabel follows a font
 * descriptor, and DigitLabel cuts equal cells from a strip. Both are given the same small picture
 * of two colours, so a single pixel tells which cell was drawn there.
 */
#include "engine/text/picture_label.h"

#include <gtest/gtest.h>

#include "engine/io/files.h"
#include "engine/io/temporary_directory.h"
#include "tests/support/offscreen.h"

namespace engine {
namespace {

constexpr Colour red{255, 0, 0}, green{0, 255, 0}, black{0, 0, 0};

// Left half red, right half green, 20 by 10.
Texture* twoCells() {
    Image image = test::plainImage(20, 10, {red, 255});
    // Twenty by ten makes 200 pixels of four bytes, and the remainder by 20 is the column.
    // Swapping the first two bytes turns red into green from column 10 on.
    for (size_t pixel = 0; pixel < 200; ++pixel) {
        if (pixel % 20 >= 10) std::swap(image.rgba[pixel * 4], image.rgba[pixel * 4 + 1]);
    }
    return Texture::create(image);
}

TEST(BitmapLabel, SetsCharactersAsTheDescriptorSays) {
    const TemporaryDirectory directory;
    // The descriptor names its page without a directory, and the picture is found beside it. It is
    // registered under that full path before the label is created, as no such file is written.
    textures().add(directory / "two cells.png", twoCells());
    files().write(
        directory / "font.fnt",
        "info face=\"A Face\" size=10\r\n"
        "common lineHeight=20 base=15 scaleW=20 scaleH=10 pages=1\r\n"
        "page id=0 file=\"two cells.png\"\r\n"
        "chars count=2\r\n"
        "char id=65 x=0 y=0 width=10 height=10 xoffset=0 yoffset=0 xadvance=12 page=0 chnl=15\r\n"
        "char id=24352 x=10 y=0 width=10 height=10 xoffset=2 yoffset=10 xadvance=14 page=0 chnl=15\r\n");
    BitmapLabel* label = BitmapLabel::create("A?张", directory / "font.fnt");
    ASSERT_TRUE(label);
    // The question mark has no entry and takes no room: 12 for the A and 14 for the other
    // character make 26.
    EXPECT_EQ(label->contentSize(), (Size{26, 20}));
    label->setAnchor({0, 0});
    const test::Picture picture = test::draw(label);
    // The yoffset counts down from the top of the line of 20, so the A covers y from 10 to 20 and
    // leaves the lower half black.
    EXPECT_EQ(picture.at(5, 15), red);
    EXPECT_EQ(picture.at(5, 5), black);
    // The second cell begins at 12 + 2 = 14 and lies 10 lower, so x = 19 is inside it and x = 13
    // in the gap before it.
    EXPECT_EQ(picture.at(19, 5), green);
    EXPECT_EQ(picture.at(13, 5), black);
    label->setText("A\nA");
    EXPECT_EQ(label->contentSize(), (Size{12, 40}));
}

TEST(BitmapLabel, IsNullWithoutAUsableFont) {
    EXPECT_FALSE(BitmapLabel::create("1", "no such.fnt"));
    const TemporaryDirectory directory;
    const std::string path = directory / "broken.fnt";
    // A number is missing, the character names a page that is not there, and a quote stays open.
    files().write(path, "common lineHeight=\nchar id=65 x=0 page=3\npage id=0 file=\"");
    EXPECT_FALSE(BitmapLabel::create("1", path));
}

TEST(DigitLabel, CutsCellsFromTheStrip) {
    textures().add("strip.png", twoCells());
    DigitLabel* label = DigitLabel::create("1 0", {"strip.png", {10, 10}, '0'});
    ASSERT_TRUE(label);
    // The space is not on the strip but keeps the width of a cell, so three characters make 30.
    EXPECT_EQ(label->contentSize(), (Size{30, 10}));
    label->setAnchor({0, 0});
    const test::Picture picture = test::draw(label);
    EXPECT_EQ(picture.at(5, 5), green);
    EXPECT_EQ(picture.at(15, 5), black);
    EXPECT_EQ(picture.at(25, 5), red);
}

}  // namespace
}  // namespace engine
