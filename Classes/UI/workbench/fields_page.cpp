// Text fields, and a keyboard that covers some of them.

#include "Classes/UI/components/qx_text_fields.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/workbench/pages.h"
#include "engine/render/nine_slice.h"

using namespace engine;

namespace workbench {
namespace {

// Lays out captioned text fields of several kinds, and a button that switches the area of the
// keyboard on and off. The fields hang under a form node of their own, because the lowest one
// names that form as its container. The button stays on the page, outside the form.
constexpr Size lineSize{300, 36};

template <class Field>
Field* addField(Node* form, Vec2 at, Size size, const char* caption) {
    NineSlice* box = put(form, NineSlice::create("ui/public/text_bg_1.png"), at);
    box->setContentSize({size.width + 30, size.height + 20});
    // Anchored at its right end, so captions of any length end 30 left of the field: 500 - 150 -
    // 30 = 320 for a line.
    addText(form, caption, at - Vec2{size.width / 2 + 30, 0}, {20})->setAnchor({1, 0.5f});
    return put(form, Field::create("tap to write", size, 22), at);
}

}  // namespace

Node* fieldsPage() {
    Node* page = Node::create();
    Node* form = put(page, Node::create(), {});
    addField<QXCursorTextFieldTTF>(form, {500, 660}, lineSize, "account, 8 characters")->setMaxLength(8);
    auto* password = addField<QXCursorTextFieldTTF>(form, {500, 590}, lineSize, "password");
    password->setSecure(true);
    addField<QXMultiCursorTextFieldTTF>(form, {500, 470}, {300, 120}, "notice, 100 bytes")->setMaxLength(100);
    addField<CursorTextField>(form, {500, 350}, lineSize, "script's, 30 bytes");
    auto* low = addField<QXCursorTextFieldTTF>(form, {500, 200}, lineSize, "rises above the keyboard");
    low->setMaxLength(200);
    low->setContainer(form);
    workbench::addButton(page, "Keyboard", {412, 60}, [] {
        // The area itself holds the state: a height above 0 becomes 0, and 0 becomes 300.
        keyboard().setArea({0, 0, 1024, keyboard().area().size.height > 0 ? 0.0f : 300});
    });
    return page;
}

}  // namespace workbench
