#include "Classes/UI/icons/name_plate.h"

#include "Classes/util/amount_text.h"
#include "Classes/util/text.h"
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
    label_->setColour(colour);
    // A name breaks between its words; a long word, like "Experience" or "Dumpling x20", shrinks it instead.
    std::vector<std::string> words;
    strsplit(name, " ", words);
    label_->setBox({});
    float longest = 1;
    for (const std::string& word : words) {
        label_->setText(word);
        longest = std::max(longest, label_->contentSize().width);
    }
    constexpr float smallest = 0.7f;
    const float fitting = room / longest, fit = fitting < smallest ? 1 : std::min(fitting, 1.0f);
    label_->setText(name);
    label_->setScale(fit);
    if (label_->contentSize().width * fit > room) label_->setBox({room / fit, 0});
    const engine::Size size = label_->boundingBox().size;
    plate_->setContentSize(
        {std::max(size.width + 2 * beside, least.width), std::max(size.height + 2 * around, least.height)});
}

std::string withCount(const std::string& name, int count) {
    constexpr char unbroken[] = "\u00a0";  // the number stays with the last word
    return count < 1 ? name : name + (name.empty() ? "" : unbroken) + "x" + amountText(count);
}
