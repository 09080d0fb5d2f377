// Texts in the game's markup, sound and broken.

#include "Classes/UI/components/qx_icon_text_box.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/workbench/pages.h"

using namespace engine;

namespace workbench {
namespace {

// Shows one story in boxes with different options, then strings with faulty markup, each box with
// a caption and a backdrop. framed measures the box it is given to size the backdrop, so a box has
// to be set up completely before it is passed on. The one width serves boxes and backdrops alike,
// which keeps their edges together.
constexpr float column = 370;
constexpr char story[] =
    "<f s=20 c=golden s=28 />长坂桥<f s=20 />  The general <f c=red s=20 />张飞<f s=20 /> holds the bridge "
    "alone. <f c=lightBlue u=1 s=20 />曹操的大军停在桥前，没有人敢上前一步。<f s=20 /> \"Who dares to "
    "fight?\" he roars, <f c=orange s=34 />and the river stands still.";

struct Example {
    const char* caption;
    const char* text;
    Vec2 at;
};
// In the third string \xff and \xfe occur nowhere in UTF-8, and \xe5\xbc begins a character of
// three bytes whose last byte does not follow.
constexpr Example broken[] = {
    {"not closed", "<f c=red s=20 />red <f c=blue and so on", {20, 300}},
    {"a size of a million", "<f s=1000000 />A<f s=20 />", {420, 300}},
    {"no UTF-8", "<f s=20 />before \xff\xfe\xe5\xbc after", {20, 230}},
    {"unknown words", "<f x=1 hello s=20 c=nocolour />still white", {20, 160}},
};

void framed(Node* page, QXMarkupTextBox* box, Vec2 at, const char* caption) {
    addText(page, caption, at + Vec2{column / 2, 16}, {16, {180, 180, 190}});
    // The point is the upper left corner, but the layer is placed by its lower one, hence the
    // subtraction: 90 high at y = 440, it starts at 350. At least 24 keeps the backdrop visible
    // behind an empty box.
    put(page, ColourLayer::create({40, 44, 60, 200}, {column, std::max(box->contentSize().height, 24.0f)}),
        at - Vec2{0, std::max(box->contentSize().height, 24.0f)});
    put(page, box, at);
}

}  // namespace

Node* markupPage() {
    Node* page = Node::create();
    framed(page, QXMarkupTextBox::create(column, story), {20, 730}, "whole words");
    framed(page, QXRichTextLabel::create(column, story), {420, 730}, "letter by letter, for chat");
    MarkupOptions options;
    options.showHeight = 90;
    framed(page, QXMarkupTextBox::create(column, story, options), {20, 440}, "no higher than 90");
    // The height of 90 set above still holds.
    options.fromBottom = true;
    auto* newest = QXMarkupTextBox::create(column, story, options);
    newest->setAnchor({0, 1});
    framed(page, newest, {420, 440}, "the same from the bottom");
    for (const Example& example : broken)
        framed(page, QXMarkupTextBox::create(column, example.text), example.at, example.caption);
    put(page, QXIconTextBox::create(Sprite::create("ui/public/tongqian.png"), "An icon and 12,500"),
        {100, 90});
    return page;
}

}  // namespace workbench
