#include "Classes/UI/components/screen_parts.h"

namespace {

template <class Part>
Part* put(engine::Node* parent, Part* part, const PartAt& place) {
    part->setPosition(place.at);
    parent->addChild(part, place.z, place.tag);
    return part;
}

}  // namespace

engine::Sprite* addPicture(engine::Node* parent, const PartAt& picture) {
    engine::Sprite* sprite = engine::Sprite::create(picture.picture);
    return put(parent, sprite ? sprite : engine::Sprite::createEmpty(), picture);
}

QXButton* addButton(engine::Node* parent, const PartAt& place, std::function<void()> tapped) {
    QXButton* button = QXButton::create(place.picture);
    button->onTap([tapped = std::move(tapped)](QXButton*) { tapped(); });
    return put(parent, button, place);
}

engine::Label* addText(engine::Node* parent, const std::string& text, engine::Vec2 at, const TextLook& look) {
    engine::Label* label =
        engine::Label::create(text, {"serif", look.size, {look.width, 0}, engine::Align::centre});
    label->setColour(look.colour);
    return put(parent, label, {nullptr, at});
}

QXMarkupTextBox* addMarkup(engine::Node* parent, const std::string& text, engine::Vec2 at, float width) {
    return put(parent, QXMarkupTextBox::create(width, text), {nullptr, at});
}

void setOpacityOfAll(engine::Node* node, int opacity) {
    node->setOpacity(opacity);
    for (const auto& child : node->children()) setOpacityOfAll(child, opacity);
}
