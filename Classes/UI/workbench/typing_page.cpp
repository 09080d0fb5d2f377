// Fields that open the keyboard.

#include "Classes/UI/workbench/pages.h"
#include "engine/render/nine_slice.h"
#include "engine/ui/edit_box.h"

using namespace engine;

namespace workbench {
namespace {

// Caption and box share y, which keeps them on one line. The box is returned so that the caller
// can set what only one field needs.
EditBox* addTypingField(Node* page, const std::string& caption, const std::string& placeholder, float y) {
    Label::Style style;
    style.size = 26;
    EditBox* box =
        EditBox::create({420, 60}, NineSlice::create("ui/public/text_bg_0.png"), placeholder, style);
    addCaption(page, caption, {150, y}, 22);
    return put(page, box, {470, y});
}

}  // namespace

Node* typingPage() {
    Node* page = Node::create();
    addTypingField(page, "Name", "Tap and type", 600);
    // Only this field is made secure; the text typed into it is hidden by the field behind the
    // box, not by the box.
    addTypingField(page, "Password", "Shown as stars", 500)->field()->setSecure(true);
    addCaption(page, "A touch elsewhere or the return key closes the keyboard.", {412, 400});
    return page;
}

}  // namespace workbench
