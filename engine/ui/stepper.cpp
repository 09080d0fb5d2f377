/*
 * Shows two pictures side by side and turns a tap near either into one step of a value.
 * touchEnded() stores the direction in goesUp_ before the base class acts, since the upInside
 * handler from init() reads it. setValue() brings the result within the bounds and sends
 * valueChanged only when the value differs.
 */
#include "engine/ui/stepper.h"

#include "engine/text/label.h"

namespace engine {
namespace {

constexpr float signSize = 40;
constexpr Colour offColour{85, 85, 85}, onColour{255, 255, 255};

Node* addSign(Node* picture, const char* text) {
    Label* sign = Label::create(text, signSize);
    sign->setAnchor({0.5f, 0.5f});
    sign->setPosition({picture->contentSize().width / 2, picture->contentSize().height / 2});
    picture->addChild(sign);
    return sign;
}

}  // namespace

Stepper* Stepper::create(Node* minus, Node* plus) { return make<Stepper>(minus, plus); }

bool Stepper::init(Node* minus, Node* plus) {
    if (!minus || !plus) return false;
    minus_ = minus;
    plus_ = plus;
    const Size left = minus->contentSize(), right = plus->contentSize();
    const float height = std::max(left.height, right.height);
    setContentSize({left.width + right.width, height});
    for (Node* picture : {minus, plus}) {
        picture->setAnchor({0.5f, 0.5f});
        addChild(picture);
    }
    minus->setPosition({left.width / 2, height / 2});
    plus->setPosition({left.width + right.width / 2, height / 2});
    minusSign_ = addSign(minus, "-");
    plusSign_ = addSign(plus, "+");
    on(ControlEvent::upInside,
       [this](Control*, ControlEvent) { setValue(value_ + (goesUp_ ? step_ : -step_)); });
    refresh();
    return true;
}

void Stepper::setValue(double value) {
    // With bounds 0 and 100, 101 becomes 0 and -1 becomes 100; what goes past the end is dropped,
    // so 105 gives 0 too.
    if (wraps_ && value > maximum_) value = minimum_;
    if (wraps_ && value < minimum_) value = maximum_;
    value = std::clamp(value, minimum_, maximum_);
    if (value == value_) return;
    value_ = value;
    refresh();
    send(ControlEvent::valueChanged);
}

void Stepper::setMinimum(double minimum) {
    minimum_ = minimum;
    maximum_ = std::max(minimum, maximum_);
    // Raised to the bound first, or a wrapping stepper at 0 that is given the minimum 10 would
    // jump to its maximum.
    setValue(std::max(value_, minimum_));
    // setValue() returns early when the value stays, but the signs' colours depend on the bounds
    // too.
    refresh();
}

void Stepper::setMaximum(double maximum) {
    maximum_ = maximum;
    minimum_ = std::min(minimum_, maximum);
    setValue(std::min(value_, maximum_));
    refresh();
}

void Stepper::setSignsShown(bool shown) {
    minusSign_->setVisible(shown);
    plusSign_->setVisible(shown);
}

void Stepper::refresh() {
    // Null until init() has made the signs.
    if (!minusSign_) return;
    minusSign_->setColour(enabled() && (wraps_ || value_ > minimum_) ? onColour : offColour);
    plusSign_->setColour(enabled() && (wraps_ || value_ < maximum_) ? onColour : offColour);
}

void Stepper::touchEnded(Touch* touch) {
    // Nearer is enough: screens place the signs apart, wherever they like.
    const Vec2 at = toNode(touch);
    // At equal distance it goes down.
    goesUp_ = (at - plus_->position()).length() < (at - minus_->position()).length();
    Control::touchEnded(touch);
}

}  // namespace engine
