#include "engine/ui/edit_box.h"

#include "engine/ui/stretch.h"

namespace engine {
namespace {

constexpr float margin = 10;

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
    on(ControlEvent::upInside, [this](Control*, ControlEvent) { field_->openKeyboard(); });
    return true;
}

}  // namespace engine
