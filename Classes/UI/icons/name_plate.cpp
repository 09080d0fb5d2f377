#include "Classes/UI/icons/name_plate.h"

namespace {

constexpr engine::Vec2 foot{40, 0};
constexpr float fontSize = 16, margin = 15;
constexpr int depth = 2;

}  // namespace

NamePlate* NamePlate::addTo(engine::Node* icon, Long longNames) {
    NamePlate* plate = engine::make<NamePlate>(longNames);
    icon->addChild(plate, depth, tag);
    return plate;
}

bool NamePlate::init(Long longNames) {
    longNames_ = longNames;
    setPosition(foot);
    plate_ = addPicture(this, {"ui/public/uiitem_bg.png", {}});
    plate_->setAnchor({0.5f, 0});
    label_ = addText(this, {}, {}, {fontSize});
    return true;
}

void NamePlate::setText(const std::string& name, engine::Colour colour) {
    const engine::Size plate = plate_->contentSize();
    label_->setBox({});
    label_->setText(name);
    label_->setColour(colour);
    if (longNames_ == Long::widens)
        plate_->setScaleX(std::max((label_->contentSize().width + 2 * margin) / plate.width, 1.0f));
    else if (label_->contentSize().width > plate.width)
        label_->setBox({plate.width, 0});
    plate_->setScaleY(std::max(label_->contentSize().height / plate.height, 1.0f));
    label_->setPosition({0, plate.height * plate_->scaleY() / 2});
}

std::string withCount(const std::string& name, int count) {
    return count < 1 ? name : name + "*" + std::to_string(count);
}
