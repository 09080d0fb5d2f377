/*
 * Draws a whole number from a strip of ten digits and rolls it towards a new value. setNumber()
 * sets the target; while it rolls, update() moves the shown value one step a frame, until
 * stopAnim() puts it on the target. Changes of value, padding or filling go through show(), which
 * rebuilds the pieces that draw() hands to the renderer.
 */
#include "Classes/UI/components/ui_number.h"

#include "Classes/util/fault.h"
#include "engine/app/director.h"

namespace {

constexpr float shortestRoll = 0.01f;

// The sign is not counted. In 64 bits, even the lowest int has an absolute value.
int countDigits(int value) { return static_cast<int>(std::to_string(std::abs(int64_t{value})).size()); }

}  // namespace

UINumber* UINumber::create(const std::string& picture) { return engine::make<UINumber>(picture); }

bool UINumber::init(const std::string& picture) {
    digits_ = engine::textures().load(picture);
    if (!digits_) return false;
    digit_ = {std::trunc(digits_->size().width / 10), digits_->size().height};
    show(0);
    return true;
}

void UINumber::setNumber(int value, bool animate) {
    if (value < 0) REPORT_FAULT("A number below 0 has no pictures");
    target_ = value;
    setRolling(animate);
    show(animate ? shown_ : value);
}

void UINumber::setAnimSpeed(float seconds) {
    const auto way = static_cast<float>(std::abs(int64_t{shown_} - target_));
    // The change needed in each frame; the smallest step that reaches it is taken. From 0 to 500
    // in 1 second, at 1/60 second a frame, 8.3 are needed: 1 is too little, so the step is 11.
    // Beyond 1111 the step stays 1111 and the roll takes longer.
    const float needed = way * engine::director().frameInterval() / std::max(seconds, shortestRoll);
    for (const NumberSpeed step : {ANIMSPEED_1, ANIMSPEED_10, ANIMSPEED_100, ANIMSPEED_1000}) {
        step_ = step;
        if (needed <= static_cast<float>(step)) break;
    }
}

void UINumber::stopAnim() {
    setRolling(false);
    show(target_);
}

void UINumber::setRolling(bool rolling) {
    if (rolling == rolling_) return;
    rolling_ = rolling;
    rolling ? scheduleUpdate() : unscheduleUpdate();
}

void UINumber::update(float) {
    // 64 bits keep a step near the limits of int from overflowing. From 95 towards 100 by 11 comes
    // 106, past the target, so the roll ends on 100.
    const int64_t next = int64_t{shown_} + (shown_ > target_ ? -step_ : step_);
    const bool there = shown_ > target_ ? next <= target_ : next >= target_;
    if (there) return stopAnim();
    show(static_cast<int>(next));
}

void UINumber::onLeave() {
    setRolling(false);
    Node::onLeave();
}

void UINumber::setPadding(int padding) {
    padding_ = padding;
    show(shown_);
}

void UINumber::setFillLength(int length, int digit) {
    fillLength_ = length;
    fillDigit_ = std::clamp(digit, 0, 9);
    show(shown_);
}

float UINumber::getShowWidth() const {
    return (digit_.width + static_cast<float>(padding_)) * static_cast<float>(countDigits(target_));
}

// While it rolls, there is room for the digits of the target: the last one stays where it is.
void UINumber::show(int value) {
    shown_ = value;
    pieces_.clear();
    const int digits = countDigits(target_);
    const float step = digit_.width + static_cast<float>(padding_);
    const float width = step * static_cast<float>(digits) - static_cast<float>(padding_);
    setContentSize({width, digit_.height});
    if (value < 0) return;

    // Digits are put from the last to the first. Those that fill up come after the number and land
    // at negative x, left of the content size.
    float x = width - digit_.width;
    const auto put = [&](int digit) {
        const engine::Rect source({digit_.width * static_cast<float>(digit), 0}, digit_);
        pieces_.push_back({digits_, {{x, 0}, digit_}, source});
        x -= step;
    };
    // The test comes last so that 0 still gets its one digit.
    do {
        put(value % 10);
        value /= 10;
    } while (value > 0);
    while (static_cast<int>(pieces_.size()) < fillLength_) put(fillDigit_);
}

void UINumber::draw(engine::Renderer& renderer, const engine::Affine& world) {
    drawPieces(renderer, pieces_, world, tint(), material(digits_));
}
