// Labels: sizes, boxes, alignment, Chinese and Latin together, bitmap fonts and digit strips.

#include "Classes/UI/workbench/pages.h"
#include "engine/render/nine_slice.h"
#include "engine/text/picture_label.h"

using namespace engine;

namespace workbench {
namespace {

constexpr float sizes[] = {12, 18, 24, 36, 50};
// Shared by the labels and the panels behind them, so that the two stay matched when it changes.
constexpr Size box{216, 130};
constexpr const char* paragraph =
    "Zhao Yun 赵云 held the bridge alone, 单骑救主, until the last cart had crossed the river.";

// Sets the samples side by side by their measured widths, since those depend on the font. A label
// 40 wide at x = 30 puts the next one at 30 + 40 + 30 = 100.
void addSizes(Node* page) {
    float x = 30;
    for (const float size : sizes) {
        Label* label = Label::create("战 " + std::to_string(static_cast<int>(size)), size);
        label->setAnchor({0, 0});
        x += put(page, label, {x, 680})->contentSize().width + 30;
    }
}

void addBoxes(Node* page) {
    // The two lists are read with the same index, so three boxes show left with top, centre with
    // centre and right with bottom, not all nine pairs.
    constexpr Align aligns[] = {Align::left, Align::centre, Align::right};
    constexpr VerticalAlign verticals[] = {VerticalAlign::top, VerticalAlign::centre, VerticalAlign::bottom};
    for (size_t i = 0; i < 3; ++i) {
        // A step of 262 is the panel's width, 216 + 36 = 252, and a gap of 10.
        const Vec2 at{35 + 262 * static_cast<float>(i), 510};
        NineSlice* panel = NineSlice::create("ui/public/text_bg_0.png");
        panel->setAnchor({0, 0});
        panel->setContentSize({box.width + 36, box.height + 36});
        // Half of the extra 36, which leaves a margin of 18 on every side of the text. The panel
        // is added before its label so that it lies behind.
        put(page, panel, at - Vec2{18, 18});
        Label* label = Label::create(paragraph, Label::Style{"serif", 18, box, aligns[i], verticals[i]});
        label->setAnchor({0, 0});
        put(page, label, at);
    }
}

void addPictureTexts(Node* page) {
    put(page, BitmapLabel::create("Victory 1234567890", "font.fnt"), {220, 420});
    put(page, DigitLabel::create("20481", {"ui/public/num.png", {30, 40}, '0'}), {600, 420});
    addCaption(page, "bitmap font", {220, 375});
    addCaption(page, "digit strip", {600, 375});
}

}  // namespace

Node* textPage() {
    Node* page = Node::create();
    addSizes(page);
    addBoxes(page);
    addPictureTexts(page);
    Label* plain = addCaption(page, "红 Red, 绿 green, 蓝 blue", {412, 300}, 30);
    plain->setColour({255, 190, 90});
    // addCaption anchors the label in its middle, so it turns about that point and stays centred
    // at {412, 220}.
    Label* turned = addCaption(page, "turned by 10 degrees", {412, 220}, 24);
    turned->setRotation(10);
    return page;
}

}  // namespace workbench
