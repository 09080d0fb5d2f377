#include "Classes/UI/icons/name_plate.h"

#include "engine/render/nine_slice.h"

namespace {

// The first line lies on the frame of the icon; others hang below it, so that they leave the picture free.
constexpr engine::Vec2 top{40, 17}, hanging{0.5f, 1};
constexpr float fontSize = 14, room = 92, beside = 3, around = 3;
constexpr engine::Size least{30, 20};
constexpr int depth = 2;

}  // namespace

NamePlate* NamePlate::addTo(engine::Node* icon) {
    NamePlate* plate = engine::make<NamePlate>();
    icon->addChild(plate, depth, tag);
    return plate;
}

bool NamePlate::init() {
    setPosition(top);
    plate_ = engine::NineSlice::create("ui/public/uiitem_bg.png");
    if (!plate_) plate_ = engine::Node::create();
    plate_->setAnchor(hanging);
    addChild(plate_);
    label_ = addText(this, {}, {0, -around}, {fontSize});
    label_->setAnchor(hanging);
    setText({});
    return true;
}

void NamePlate::setText(const std::string& name, engine::Colour colour) {
    plate_->setVisible(!name.empty());
    label_->setBox({});
    label_->setText(name);
    label_->setColour(colour);
    // A name breaks between its words; one long word, like "Experience", shrinks instead.
    constexpr float smallest = 0.7f;
    const float fit = std::min(room / label_->contentSize().width, 1.0f);
    const bool breaks = fit < smallest || name.find(' ') != std::string::npos;
    label_->setScale(breaks ? 1 : fit);
    if (breaks && fit < 1) label_->setBox({room, 0});
    const engine::Size words = label_->boundingBox().size;
    plate_->setContentSize({std::max(words.width + 2 * beside, least.width),
                            std::max(label_->contentSize().height + 2 * around, least.height)});
}

std::string withCount(const std::string& name, int count) {
    constexpr char unbroken[] = "\u00a0";  // the number stays with the last word
    return count < 1 ? name : name + (name.empty() ? "" : unbroken) + "x" + std::to_string(count);
}
