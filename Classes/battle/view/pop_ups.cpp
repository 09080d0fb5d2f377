#include "Classes/battle/view/pop_ups.h"

#include <algorithm>

#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/components/ui_number.h"
#include "Classes/battle/view/field_view.h"
#include "Classes/config/qx_res_mgr.h"
#include "engine/action/actions.h"
#include "engine/app/director.h"
#include "engine/render/nine_slice.h"
#include "engine/text/label.h"

using namespace engine;

namespace {

struct NumberLook {
    const char* digits;
    float grown, shrunk, settled, gone;  // scales, one after the other
};
constexpr NumberLook ofSoldier = {"ui/arena/num.png", 0.9f, 0.6f, 0.7f, 0.4f};
constexpr NumberLook ofBuilding = {"ui/mission/QianDao/shuzi.png", 1.2f, 0.8f, 1, 0.6f};

TimedAction* fadeAll(float seconds) {
    return tween(seconds, 255, 0,
                 [](Node* node, float opacity) { setOpacityOfAll(node, static_cast<int>(opacity)); });
}

}  // namespace

void flyNumber(Node* field, Vec2 from, NumberOf kind, const HurtNumber& number) {
    constexpr Vec2 chest = {0, 40};
    const NumberLook& look = kind == NumberOf::soldier ? ofSoldier : ofBuilding;
    UINumber* digits = UINumber::create(look.digits);
    if (!digits) return;
    digits->setPadding(-6);
    digits->setAlign(NumberAlignCenter);
    digits->setNumber(number.shown);
    digits->setPosition(from + chest);
    digits->setScale(0.1f);
    digits->runAction(sequence(
        {together({moveBy(0.3f, {number.aside + static_cast<float>(number.jitter), 50}),
                   sequence({scaleTo(0.2f, look.grown), scaleTo(0.1f, look.shrunk),
                             scaleTo(0.1f, look.settled)})}),
         delay(0.2f), together({moveBy(1, {0, 80}), scaleTo(1, look.gone), fadeOut(1.2f)}), removeSelf()}));
    field->addChild(digits, wordsZ);
}

Node* speechBubble(const std::string& text, float seconds) {
    constexpr float widest = 180, fontSize = 17, edge = 12, tail = 10;
    Label* words = Label::create(text, fontSize);
    if (words->contentSize().width > widest)
        words->setStyle({"serif", fontSize, {widest, 0}, Align::centre, VerticalAlign::top});
    words->setColour({30, 20, 16});
    const Size size = {words->contentSize().width + 2 * edge, words->contentSize().height + 2 * edge - 6};

    Node* bubble = Node::create();
    bubble->setContentSize({size.width, size.height + tail});
    bubble->setAnchor({0.5f, 0});
    if (NineSlice* paper = NineSlice::create("ui/hud/talk.png")) {
        paper->setAnchor({});
        paper->setPosition({0, tail});
        paper->setContentSize(size);
        bubble->addChild(paper);
    }
    addPicture(bubble, {"ui/hud/talk_tail.png", {size.width / 2, tail + 2}});
    words->setAnchor({0.5f, 0.5f});
    words->setPosition({size.width / 2, tail + size.height / 2});
    bubble->addChild(words, 1);

    bubble->setScale(0.1f);
    bubble->runAction(sequence({scaleTo(0.3f, 0.8f), scaleTo(0.2f, 1.3f), scaleTo(0.1f, 1), delay(seconds),
                                fadeAll(1), removeSelf()}));
    return bubble;
}

void riseAndFade(Node* field, Node* word, Vec2 from, float height, float seconds) {
    const Vec2 half = {0, height / 2};
    word->setPosition(from);
    word->runAction(
        sequence({moveBy(seconds * 0.6f, half),
                  together({moveBy(seconds * 0.4f, half), fadeAll(seconds * 0.4f)}), removeSelf()}));
    field->addChild(word, wordsZ);
}

void warn(Node* parent, const char* nameOfText, Vec2 finger) {
    constexpr float size = 24, above = 60, height = 120, seconds = 2.5f;
    constexpr float topRoom = 250, bottomRoom = 100, buttons = 90;  // on the left
    constexpr Colour alarm = {255, 150, 120};
    const Size window = director().windowSize();
    Node* band = createBand(gameText(nameOfText), {size, alarm});
    const float half = std::min(band->contentSize().width, window.width) / 2;
    const Vec2 at = {std::clamp(finger.x, std::min(buttons + half, window.width / 2), window.width - half),
                     std::clamp(finger.y + above, bottomRoom, window.height - topRoom)};
    riseAndFade(parent, band, parent->toNode(at), height, seconds);
}
