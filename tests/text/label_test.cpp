/*
 * Checks text from line breaking to pixels: where breakLines cuts, how large a label becomes, and
 * where its ink lands when it is drawn offscreen. Expected widths are mostly measured with the
 * same font instead of being written down. The last cases are about the glyph atlas that labels
 * share, which may be cleared between two drawings and has to serve several sizes in one draw
 * call.
 */
#include "engine/text/label.h"

#include <gmock/gmock.h>

#include "engine/base/utf8.h"
#include "engine/text/glyph_atlas.h"
#include "engine/text/lines.h"
#include "tests/support/offscreen.h"

namespace engine {
namespace {

constexpr float size = 10;

float widthOf(const std::string& text) { return measureText(text, "serif", size).width; }

// Lines come back as ranges of characters, not of bytes, so the caller passes the same text
// decoded as well. The width reported for a line must be that of the text left in it, without the
// spaces dropped at the break.
std::vector<std::string> linesOf(const std::u32string& characters, const std::string& text, float width) {
    std::vector<std::string> lines;
    for (const TextLine& line : breakLines(text, Font::named("serif"), size, width).lines) {
        lines.emplace_back();
        for (size_t i = line.begin; i < line.end; ++i) utf8::append(lines.back(), characters[i]);
        EXPECT_NEAR(line.width, widthOf(lines.back()), 0.01f) << lines.back();
    }
    return lines;
}

TEST(Lines, BreakAtSpacesBetweenChineseCharactersAndInOverlongWords) {
    // A width of 0 sets no limit, and a newline at the end opens one more, empty line. Text
    // exactly as wide as the limit stays whole; one unit less breaks it. Chinese characters are 10
    // wide at this size, so a width of 20 takes two of them. A width of 3 takes none, yet each
    // line still gets one character, or breaking would not come to an end.
    const struct {
        std::string text;
        float width;
        std::vector<std::string> lines;
    } cases[] = {
        {"", 50, {""}},
        {"one line, however long it is", 0, {"one line, however long it is"}},
        {"a\n\nb\n", 0, {"a", "", "b", ""}},
        {"red blue", widthOf("red blue"), {"red blue"}},
        {"red blue", widthOf("red blue") - 1, {"red", "blue"}},
        {"red   blue", widthOf("red b"), {"red", "blue"}},
        {"一二三四五", 20, {"一二", "三四", "五"}},
        {"一red二", widthOf("red"), {"一", "red", "二"}},
        {"go mmmm", widthOf("mm"), {"go", "mm", "mm"}},
        {"一二", 3, {"一", "二"}},
    };
    for (const auto& c : cases) {
        std::u32string characters;
        // The call to next moves the position on past the character it has read, so the loop has
        // no step of its own.
        for (size_t at = 0; at < c.text.size();) characters += utf8::next(c.text, at);
        EXPECT_EQ(linesOf(characters, c.text, c.width), c.lines) << c.text;
    }
}

TEST(Label, IsAsLargeAsItsTextOrItsBox) {
    EXPECT_FLOAT_EQ(widthOf("张飞 Fei"), widthOf("张") + widthOf("飞 ") + widthOf("Fei"));
    Label* label = Label::create("张飞", 20);
    const float lineHeight = label->contentSize().height;
    EXPECT_EQ(label->contentSize().width, 40);
    label->setText("张飞\n刘");
    // The longer line gives the width, 2 characters of 20, and the two lines give the height.
    EXPECT_EQ(label->contentSize(), (Size{40, 2 * lineHeight}));
    // A height of 0 leaves the box free to grow: at a width of 20 each of the three characters
    // takes a line.
    label->setBox({20, 0});
    EXPECT_EQ(label->contentSize(), (Size{20, 3 * lineHeight}));
    label->setBox({100, 90});
    EXPECT_EQ(label->contentSize(), (Size{100, 90}));
    label->setBox({});
    label->setText("");
    // A label without text keeps the height of one line.
    EXPECT_EQ(label->contentSize(), (Size{0, lineHeight}));
}

// The box around everything that is not black.
Rect inkOf(const test::Picture& picture) {
    // The edges start inside out, so the first bright pixel sets all four. In a picture without
    // ink they stay so, and the size comes out negative.
    float left = test::pictureWidth, bottom = test::pictureHeight, right = 0, top = 0;
    for (int y = 0; y < test::pictureHeight; ++y) {
        for (int x = 0; x < test::pictureWidth; ++x) {
            // Faint pixels at the smoothed edge of a glyph don't count as ink.
            if (picture.at(x, y).r < 64) continue;
            left = std::min(left, float(x));
            right = std::max(right, float(x + 1));
            bottom = std::min(bottom, float(y));
            top = std::max(top, float(y + 1));
        }
    }
    return {left, bottom, right - left, top - bottom};
}

TEST(Label, DrawsItsTextWhereTheAlignmentSays) {
    Label::Style style;
    style.size = 20;
    // Centred on {100, 75}, the box reaches from {0, 0} to {200, 150}. A character 20 wide thus
    // has its centre at 10 on the left and at 190 on the right, and as y grows upwards, the top
    // line is near 138.
    style.box = {200, 150};
    const struct {
        Align align;
        VerticalAlign vertical;
        Vec2 centre;
    } cases[] = {{Align::left, VerticalAlign::top, {10, 138}},
                 {Align::centre, VerticalAlign::centre, {100, 75}},
                 {Align::right, VerticalAlign::bottom, {190, 12}}};
    for (const auto& c : cases) {
        style.align = c.align;
        style.vertical = c.vertical;
        Label* label = Label::create("国", style);
        label->setPosition({100, 75});
        const Rect ink = inkOf(test::draw(label));
        EXPECT_NEAR(ink.centre().x, c.centre.x, 1.5f);
        EXPECT_NEAR(ink.centre().y, c.centre.y, 2);
        EXPECT_NEAR(ink.size.width, 17, 2);
    }
}

TEST(Label, IsDrawnAgainAfterTheSharedPicturesWereDropped) {
    Label* label = Label::create("国", 20);
    label->setPosition({100, 75});
    const Rect before = inkOf(test::draw(label));
    // The label has been drawn once and knows where its glyph was. It must notice that the place
    // is no longer valid, or it would show part of the other character.
    glyphAtlas().clear();
    // Takes the place that the first label's picture had.
    test::draw(Label::create("一", 40));
    EXPECT_EQ(inkOf(test::draw(label)), before);
}

TEST(Label, DrawsNeighboursOfAllSizesInOneCall) {
    Node* row = Node::create();
    for (const float points : {12.0f, 20.0f, 50.0f}) row->addChild(Label::create("将军 General", points));
    test::draw(row);
    // One call is possible only while the glyphs of all three sizes, Chinese and Latin, lie in the
    // same texture.
    EXPECT_EQ(renderer().drawCalls(), 1);
}

}  // namespace
}  // namespace engine
