// Numbers that roll and bars that fill.

#include "Classes/UI/card/wjw_name_head.h"
#include "Classes/UI/components/qx_exp_bar.h"
#include "Classes/UI/components/qx_jump_nums_label_ttf.h"
#include "Classes/UI/components/qx_layer_hollow.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/components/ui_number.h"
#include "Classes/UI/workbench/pages.h"
#include "engine/render/nine_slice.h"

using namespace engine;

namespace workbench {
namespace {

// Shows numbers that roll and bars that fill, with buttons to set them going. The handlers hold
// copies of pointers to nodes that are children of the same page as the buttons. They keep no
// state of their own: the nodes hold it, as the number shown, the text of a label, or the presence
// of a tagged child.
constexpr char digits[] = "ui/public/num.png";

UINumber* addNumber(Node* page, NumberAlign align, Vec2 at, const char* caption) {
    UINumber* number = put(page, UINumber::create(digits), at);
    number->setAlign(align);
    number->setNumber(5);
    // A line two wide, moved left by one so that its middle is the point the number is aligned to:
    // at x = 400 it covers 399 to 401.
    put(page, ColourLayer::create({255, 90, 90, 255}, {2, 50}), at - Vec2{1, 5});
    addText(page, caption, at - Vec2{0, 22}, {18});
    return number;
}

void addNumbers(Node* page) {
    // The array is local, but [=] copies it whole into the handler of "Roll".
    UINumber* numbers[] = {addNumber(page, NumberAlignLeft, {120, 640}, "left"),
                           addNumber(page, NumberAlignCenter, {400, 640}, "centre"),
                           addNumber(page, NumberAlignRight, {680, 640}, "right")};
    UINumber* filled = addNumber(page, NumberAlignLeft, {400, 540}, "filled to three, 10 apart");
    filled->setFillLength(3, 0);
    filled->setPadding(10);
    workbench::addButton(page, "Roll", {120, 540}, [=] {
        for (UINumber* number : numbers) {
            number->setNumber(number->number() == 5 ? 1000 : 5, true);
            number->setAnimSpeed(2);
        }
    });
    auto* jumping = put(page, QXJumpNumsLabelTTF::create("Power 0", {"serif", 28, {}}), {650, 540});
    workbench::addButton(page, "Count", {650, 480}, [=] { jumping->startShowing("Power ", 0, 12800, 2); });
}

void addBars(Node* page) {
    auto* bar = put(page, QXExpBar::create(Sprite::create("ui/public/expbar_icon_8.png")), {300, 400});
    Label* ups = addText(page, "0 level-ups", {300, 360}, {20});
    bar->setPercentage(50);
    // The label is its own counter: atoi reads the leading digits and stops at the space, so "1
    // level-ups" gives 1 and becomes "2 level-ups".
    bar->setLvlUpCallBack(
        [ups] { ups->setText(std::to_string(std::atoi(ups->text().c_str()) + 1) + " level-ups"); });
    workbench::addButton(page, "Gain", {620, 400}, [=] { bar->addExpData(QXExpData::create(30, 2), true); });

    WjwExpBarPreView* planned = put(page, WjwExpBarPreView::create(), {150, 240});
    // The 70 is repeated in the handler of "Learn", which sends the current bar there. Change both
    // together.
    planned->setPercent(30, 70);
    workbench::addButton(page, "Learn", {620, 250},
                         [=] { planned->current()->addExpData(QXExpData::create(70, 0), true); });

    put(page, NineSlice::create("ui/public/sgyellow.png"), {290, 297})->setContentSize({440, 70});
    QXLevelExpNode* level = put(page, QXLevelExpNode::create(), {150, 290});
    level->level()->setText(levelText(12));
    level->expBar()->setPercentage(70);
}

}  // namespace

Node* numbersPage() {
    Node* page = Node::create();
    addNumbers(page);
    addBars(page);
    addText(page, "Only this shows", {620, 130}, {24});
    workbench::addButton(page, "Hollow", {150, 130}, [page] {
        constexpr int hollowTag = 77;
        // The tag serves as the switch: if the layer is there, it is removed and the handler ends.
        // The call returns nothing, so this return fits a handler without a result.
        if (page->childByTag(hollowTag)) return page->removeChildByTag(hollowTag);
        // The hole is given in coordinates of the window. The text at {620, 130} on the page is at
        // 820 in the window, since the page begins at 200, and that is the middle of 720 to 920.
        QXLayerHollow* hollow = QXLayerHollow::create({0, 0, 0, 180}, {720, 100, 200, 60});
        hollow->setPosition({-200, 0});  // a page does not begin at the window's edge
        page->addChild(hollow, 1, hollowTag);
    });
    return page;
}

}  // namespace workbench
