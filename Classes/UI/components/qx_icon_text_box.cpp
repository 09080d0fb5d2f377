/*
 * Sets an icon left of the node's origin and a markup box beside it, with the box's top at height
 * 0.
 */
#include "Classes/UI/components/qx_icon_text_box.h"

namespace {

constexpr float iconX = -50;

}  // namespace

QXIconTextBox* QXIconTextBox::create(engine::Sprite* icon, const std::string& text) {
    return engine::make<QXIconTextBox>(icon, text);
}

bool QXIconTextBox::init(engine::Sprite* icon, const std::string& text) {
    if (!icon) return false;
    const engine::Size size = icon->contentSize();
    icon->setPosition({iconX, -size.height / 2});
    addChild(icon);
    box_ = QXMarkupTextBox::create();
    // An icon 40 wide puts the text at x -10. The box must exist before this and setText.
    setTextBoxPos({iconX + size.width, 0});
    addChild(box_);
    setText(text);
    return true;
}
