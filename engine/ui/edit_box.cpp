/*
 * Lays a text field over a background, opens its keyboard on upInside and, at each visit(), shifts
 * the field to fit what it now holds and clips drawing to the box.
 */
#include "engine/ui/edit_box.h"

#include "engine/ui/sizes.h"

namespace engine {
namespace {

constexpr float margin = 16;

}  // namespace

EditBox* EditBox::create(Size size, Node* background, const std::string& placeholder,
                         const Label::Style& style) {
    return make<EditBox>(size, background, placeholder, style);
}

bool EditBox::init(Size size, Node* background, const std::string& placeholder, const Label::Style& style) {
    if (background) {
        if (size == Size()) size = background->contentSize();
        background->setAnchor({0, 0});
        stretch(background, size);
        addChild(background);
    }
    setContentSize(size);
    field_ = TextField::create(placeholder, style);
    field_->setAnchor({0, 0.5f});
    field_->setPosition({margin, size.height / 2});
    addChild(field_);
    // No owner is needed: the handler is stored in the box itself.
    on(ControlEvent::upInside, [this](Control*, ControlEvent) { field_->openKeyboard(); });
    return true;
}

void EditBox::visit(Renderer& renderer, const Affine& parent) {
    if (!visible()) return;
    // The end of a long text stays in sight: there the player types.
    const float room = contentSize().width - 2 * margin;
    // In a box 200 wide the room is 168: a field of 250 goes to 16 - 82 = -66 and ends at 184, one
    // of 100 stays at 16.
    field_->setPosition(
        {margin + std::min(room - field_->contentSize().width, 0.0f), contentSize().height / 2});
    renderer.pushClip((parent * localTransform()).apply(Rect({}, contentSize())));
    Control::visit(renderer, parent);
    renderer.popClip();
}

}  // namespace engine
