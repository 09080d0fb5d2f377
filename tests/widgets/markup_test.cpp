/*
 * Checks the path of a marked-up text from its tags to the labels on the stage. Parsing splits the
 * text into styled pieces, laying out spreads those pieces over rows of a given width, and the box
 * turns the rows into children and trims them to a height. The first two steps are plain
 * functions, so they are tested without a stage, with their results written out as short strings.
 * Only the box itself needs the widget fixture.
 */
#include <gmock/gmock.h>

#include "Classes/UI/components/qx_markup_text_box.h"
#include "tests/widgets/widgets_stage.h"

using testing::ElementsAre;

namespace {

// Each piece as "text|colour|size", underlined ones with a "_" before.
std::vector<std::string> styled(const std::string& text, bool xmlSafe = false) {
    // Made anew for each call, because a size in the text changes the defaults for what follows
    // and must not carry over to the next text.
    TextDefaults defaults;
    std::vector<std::string> pieces;
    for (const StyledText& piece : parseMarkup(text, xmlSafe, defaults)) {
        const TextStyle& style = piece.style;
        pieces.push_back((style.underlined ? "_" : "") + piece.text + "|" + std::to_string(style.colour.r) +
                         "|" + std::to_string(static_cast<int>(style.size)));
    }
    return pieces;
}

std::string rowsOf(const std::string& text, float width, Wrap wrap = Wrap::words) {
    TextDefaults defaults{{"serif", {}, 20}, true};
    const auto parts = parseMarkup(text, false, defaults);
    const TextRows rows = layOutRows(parts, width, wrap);
    std::string all;
    size_t row = 0;
    for (const TextPiece& piece : rows.pieces) {
        // Adds one slash for each row passed, so an empty row shows as two in a row. This relies
        // on the pieces coming in row order.
        for (; row < piece.row; ++row) all += "/";
        all += piece.text;
    }
    return all;
}

TEST(Markup, StylesWhatFollowsUpToTheNextTag) {
    EXPECT_THAT(styled("plain"), ElementsAre("plain|255|30"));
    // Once text has been shown, the next tag starts from the defaults again: B is underlined but
    // no longer red.
    EXPECT_THAT(styled("<f c=red />A<f u=1 />B"), ElementsAre("A|213|30", "_B|255|30"));
    EXPECT_THAT(styled("<f c=red /><f u=1 />A"), ElementsAre("_A|213|30")) << "tags add up";
    // Colour parts wrap round at a byte, so 300 becomes 300 - 256 = 44, and the unknown key is
    // passed over.
    EXPECT_THAT(styled("<f c=300,0,0  d=1 c=300,0,0/>A"), ElementsAre("A|44|30"));
    // In the XML-safe form, ^ and _- take the place of the angle brackets, and an ordinary tag is
    // then mere text.
    EXPECT_THAT(styled("^f c=red _-A<f c=red />", true), ElementsAre("A<f c=red />|213|30"));
    // Keys are read from left to right. Here red comes before the size and becomes part of the
    // default, so B is red too; in the next case it comes after, and B is back to 255.
    EXPECT_THAT(styled("<f c=red s=20 />A<f u=1 />B"), ElementsAre("A|213|20", "_B|213|20"))
        << "the first size makes the style so far the default";
    EXPECT_THAT(styled("<f s=20 c=red />A<f u=1 />B"), ElementsAre("A|213|20", "_B|255|20"));
}

TEST(Markup, ShowsBrokenTextsPlainly) {
    EXPECT_THAT(styled("a <f c=red"), ElementsAre("a <f c=red|255|30"));
    // Sizes are held between 6 and 200, whatever the text asks for.
    EXPECT_THAT(styled("<f s=1000000 />A"), ElementsAre("A|255|200"));
    EXPECT_THAT(styled("<f s=-5 />A"), ElementsAre("A|255|6"));
    EXPECT_THAT(styled("<f cmd=7 c=nocolour s= c=1 />A"), ElementsAre("A|255|30"));
    EXPECT_THAT(styled("<f c=red />"), ElementsAre());
    EXPECT_THAT(styled("<f />"), ElementsAre());
}

TEST(Markup, ShowsForeignTextsLetterByLetter) {
    for (const std::string text : {"A", "<f s=99 />A", "<<f c=red/>f", "/>", "a\\nb", "<", "\\", "赵<f云"}) {
        std::string shown;
        TextDefaults defaults;
        // The letter f right after the text catches a trailing "<", which would otherwise open a
        // tag together with it. The real tag behind it must still work, and the size must stay 20
        // throughout.
        for (const StyledText& part : parseMarkup(literalText(text, 20) + "f<f c=red />n", false, defaults)) {
            EXPECT_EQ(part.style.size, 20) << text;
            shown += part.text;
        }
        EXPECT_EQ(shown, text + "fn");
        // For the text that is a lone backslash, the n that follows would make a written line
        // break if the backslash weren't guarded.
        EXPECT_EQ(rowsOf(literalText(text, 20) + "n", 400), text + "n") << "in one row";
    }
}

// Chinese characters of size 20 are 20 wide; the box holds them up to 99.
TEST(TextRowsTest, BreakWhereTheyShould) {
    struct Case {
        const char *text, *words, *letters;
    };
    // Four characters take 80 and a fifth would make 100, one more than fits. In word mode a word
    // moves to the next row whole and is cut only if it is longer than a row; a tag inside the
    // text doesn't change the breaks. A written \n breaks like a real one, and stray bytes are
    // kept.
    const Case cases[] = {
        {"一二三四五六", "一二三四/五六", "一二三四/五六"},
        {"Who holds it", "Who /holds it", "Who hold/s it"},
        {"Abcdefghijklmnop", "Abcdefgh/ijklmnop", "Abcdefgh/ijklmnop"},
        {"一二三wide", "一二三/wide", "一二三wid/e"},
        {"Who <f c=red />holds it", "Who /holds it", "Who hold/s it"},
        {"A\n\nB\r\nC\\nD", "A//B/C/D", "A//B/C/D"},
        {"一二\xff\xe5三四", "一二\xff\xe5/三四", "一二\xff\xe5/三四"},
    };
    for (const Case& test : cases) {
        EXPECT_EQ(rowsOf(test.text, 100), test.words);
        EXPECT_EQ(rowsOf(test.text, 100, Wrap::letters), test.letters);
    }
    EXPECT_EQ(rowsOf("Is it so? Go\u00a0on?", 130), "Is it so? /Go\u00a0on?") << "an unbroken space";
    // A comma or point between digits doesn't allow a break, but a comma before a letter does.
    EXPECT_EQ(rowsOf("Pay 16,200", 100), "Pay /16,200");
    EXPECT_EQ(rowsOf("Pay 16.255", 100), "Pay /16.255");
    EXPECT_EQ(rowsOf("Pay 16,then", 100), "Pay 16,/then");
    // Without this rule a width of 0 would never get past the first character.
    EXPECT_EQ(rowsOf("一ab", 0), "一/a/b") << "every row takes at least one character";
}

class Boxes : public WidgetsStage {};

TEST_F(Boxes, HangBelowTheirPositionAndKeepToTheirHeight) {
    const std::string text = "<f s=20 />一\n二\n<f s=40 />三";
    const auto shown = [](const QXMarkupTextBox* box) {
        std::vector<std::string> texts;
        for (const auto& label : box->children()) texts.push_back(label->shownText());
        return texts;
    };
    auto* all = put(QXMarkupTextBox::create(300, text), {100, 700});
    EXPECT_EQ(all->getAllRow(), 3u);
    // The rows are 24, 24 and 48 high, 96 together, so the box reaches from 700 down to 604.
    EXPECT_EQ(all->worldBox(), engine::Rect(100, 604, 300, 96));
    EXPECT_THAT(shown(all), ElementsAre("一", "二", "三"));

    MarkupOptions options;
    // Only whole rows are shown. From the top 24 + 24 = 48 fits and the third row would make 96;
    // from the bottom 48 + 24 = 72 fits, and that box stands on its position instead of hanging
    // from it.
    options.showHeight = 80;
    const auto* first = put(QXMarkupTextBox::create(300, text, options), {100, 700});
    EXPECT_THAT(shown(first), ElementsAre("一", "二"));
    EXPECT_EQ(first->contentSize().height, 48);
    EXPECT_EQ(first->getAllTextHeight(), 96);
    options.fromBottom = true;
    const auto* last = put(QXMarkupTextBox::create(300, text, options), {100, 100});
    EXPECT_THAT(shown(last), ElementsAre("二", "三"));
    EXPECT_EQ(last->worldBox(), engine::Rect(100, 100, 300, 72));

    all->centreRows();
    all->setText("<f s=20 />一\n二三");
    EXPECT_EQ(all->contentSize().width, 300);
    // Half of what the row leaves free: (300 - 20) / 2 = 140, and for two characters (300 - 40) /
    // 2 = 130. The centring set before the new text still applies.
    EXPECT_EQ(all->children()[0]->position().x, 140);
    EXPECT_EQ(all->children()[1]->position().x, 130);

    all->setText("");
    EXPECT_THAT(shown(all), ElementsAre());
}

}  // namespace
