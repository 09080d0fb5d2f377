#include "Classes/UI/icons/name_plate.h"

namespace {

// The first line lies on the frame of the icon; others hang below it, so that they leave the picture free.
constexpr engine::Vec2 top{40, 15}, hanging{0.5f, 1};
constexpr float fontSize = 14, margin = 6;
constexpr int depth = 2;

}  // namespace

NamePlate* NamePlate::addTo(engine::Node* icon) {
    NamePlate* plate = engine::make<NamePlate>();
    icon->addChild(plate, depth, tag);
    return plate;
}

bool NamePlate::init() {
    setPosition(top);
    plate_ = addPicture(this, {"ui/public/uiitem_bg.png", {}});
    label_ = addText(this, {}, {}, {fontSize});
    plate_->setAnchor(hanging);
    label_->setAnchor(hanging);
    setText({});
    return true;
}

void NamePlate::setText(const std::string& name, engine::Colour colour) {
    const engine::Size plate = plate_->contentSize();
    plate_->setVisible(!name.empty());
    label_->setBox({});
    label_->setText(name);
    label_->setColour(colour);
    // A name breaks between its words; one long word, like "Coins*100000", shrinks instead.
    constexpr float smallest = 0.7f;
    const float room = plate.width + margin, fit = std::min(room / label_->contentSize().width, 1.0f);
    const bool breaks = fit < smallest || name.find(' ') != std::string::npos;
    label_->setScale(breaks ? 1 : fit);
    if (breaks && fit < 1) label_->setBox({room, 0});
    plate_->setScale(std::max((label_->boundingBox().size.width + margin) / plate.width, 1.0f),
                     std::max(label_->contentSize().height / plate.height, 1.0f));
}

std::string withCount(const std::string& name, int count) {
    return count < 1 ? name : name + "*" + std::to_string(count);
}
