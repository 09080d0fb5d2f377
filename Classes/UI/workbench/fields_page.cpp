// Text fields, and a keyboard that covers some of them.

#include "Classes/UI/components/qx_text_fields.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/workbench/pages.h"
#include "engine/render/nine_slice.h"

using namespace engine;

namespace workbench {
namespace {

constexpr Size lineSize{300, 36};

template <class Field>
Field* addField(Node* form, Vec2 at, Size size, const char* caption) {
    NineSlice* box = put(form, NineSlice::create("ui/public/text_bg_0.png"), at);
    box->setContentSize({size.width + 30, size.height + 20});
    addText(form, caption, at + Vec2{-260, 0}, {20});
    return put(form, Field::create("tap to write", size, 22), at);
}

}  // namespace

Node* fieldsPage() {
    Node* page = Node::create();
    Node* form = put(page, Node::create(), {});
    addField<QXCursorTextFieldTTF>(form, {480, 660}, lineSize, "account, 8 characters")->setMaxLength(8);
    auto* password = addField<QXCursorTextFieldTTF>(form, {480, 590}, lineSize, "password");
    password->setSecure(true);
    addField<QXMultiCursorTextFieldTTF>(form, {480, 470}, {300, 120}, "notice, 100 bytes")->setMaxLength(100);
    addField<CursorTextField>(form, {480, 350}, lineSize, "script's, 30 bytes");
    addField<QXCursorTextFieldTTF>(form, {480, 200}, lineSize, "rises above the keyboard")->setContainer(form);
    workbench::addButton(page, "High keyboard", {412, 60},
                         [] { keyboard().setArea({0, 0, 1024, keyboard().area().size.height > 0 ? 0.0f : 300}); });
    return page;
}

}  // namespace workbench
