/*
 * Puts short-lived nodes on the field that move, fade and remove themselves by one sequence of
 * actions. Numbers pop up in a look chosen by the caller; words rise evenly in riseAndFade. A
 * warning is such a word too, but its place is first worked out in the window, so that it stays
 * readable, and then turned into the parent's points.
 */
#include "Classes/battle/view/pop_ups.h"

#include <algorithm>

#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/components/ui_number.h"
#include "Classes/battle/view/field_view.h"
#include "Classes/config/qx_res_mgr.h"
#include "engine/action/actions.h"
#include "engine/app/director.h"
#include "engine/text/label.h"

using namespace engine;

void flyNumber(Node* field, Vec2 from, const NumberLook& look, const HurtNumber& number, float after) {
    constexpr Vec2 chest = {0, 40};
    UINumber* digits = UINumber::create(look.digits);
    if (!digits) return;
    digits->setPadding(-6);
    digits->setAlign(NumberAlignCenter);
    digits->setNumber(number.shown);
    digits->setPosition(from + chest);
    // A delayed number has to be invisible while it waits, hence scale 0; the first scaleTo brings
    // it out.
    digits->setScale(after > 0 ? 0 : 0.1f);
    digits->runAction(
        sequence({delay(after),
                  together({moveBy(0.3f, {number.aside + static_cast<float>(number.jitter), 50}),
                            sequence({scaleTo(0.2f, look.grown), scaleTo(0.1f, look.shrunk),
                                      scaleTo(0.1f, look.settled)})}),
                  delay(0.2f), together({moveBy(1, {0, look.rise}), scaleTo(1, look.gone), fadeOut(1.2f)}),
                  removeSelf()}));
    field->addChild(digits, wordsZ);
}

void riseAndFade(Node* field, Node* word, Vec2 from, float height, float seconds) {
    const Vec2 half = {0, height / 2};
    word->setPosition(from);
    // The first half of the height takes 60% of the time at full strength, the second fades in the
    // rest. A warning rises 60 in 1.5 seconds, then 60 in 1.
    word->runAction(sequence({moveBy(seconds * 0.6f, half),
                              together({moveBy(seconds * 0.4f, half), fadeOfAll(seconds * 0.4f, 255, 0)}),
                              removeSelf()}));
    field->addChild(word, wordsZ);
}

void warn(Node* parent, const char* nameOfText, Vec2 finger) {
    constexpr float size = 24, above = 60, height = 120, seconds = 2.5f;
    constexpr float topRoom = 250, bottomRoom = 100, buttons = 90;  // on the left
    constexpr Colour alarm = {255, 150, 120};
    const Size window = director().windowSize();
    Node* band = createBand(gameText(nameOfText), {size, alarm});
    const float half = std::min(band->contentSize().width, window.width) / 2;
    // In a window 960 wide, a band of 400 keeps its middle between 290 and 760. For a band as wide
    // as the window both limits become 480; without the inner min the lower one would exceed the
    // upper, which std::clamp forbids.
    const Vec2 at = {std::clamp(finger.x, std::min(buttons + half, window.width / 2), window.width - half),
                     std::clamp(finger.y + above, bottomRoom, window.height - topRoom)};
    riseAndFade(parent, band, parent->toNode(at), height, seconds);
}
