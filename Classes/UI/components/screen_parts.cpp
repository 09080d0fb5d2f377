/*
 * Builds the small parts that screens are put together from: pictures, buttons, texts, backdrops,
 * bands and speech bubbles. Most builders end in put, which places a part and adds it to its
 * parent, and then hand the part back for further styling. Button handlers pass through
 * whileOnStage first, so that a late tap cannot act for a screen that has gone. Fading works on
 * whole trees of nodes, since the parts are nested.
 */
#include "Classes/UI/components/screen_parts.h"

#include <algorithm>

#include "Classes/model/game_global.h"
#include "Classes/util/text.h"
#include "engine/action/actions.h"
#include "engine/app/director.h"
#include "engine/render/nine_slice.h"
#include "engine/render/shader.h"
#include "engine/text/label.h"

namespace {

// Gives back the part in its own type, so that callers can go on styling it. It reads only the
// point, z and tag of the place, which is why texts may pass a null picture.
template <class Part>
Part* put(engine::Node* parent, Part* part, const PartAt& place) {
    part->setPosition(place.at);
    parent->addChild(part, place.z, place.tag);
    return part;
}

}  // namespace

// The empty sprite takes the same point, z and tag as the missing picture would, so callers can
// use the result unchecked.
engine::Sprite* addPicture(engine::Node* parent, const PartAt& picture) {
    engine::Sprite* sprite = engine::Sprite::create(picture.picture);
    return put(parent, sprite ? sprite : engine::Sprite::createEmpty(), picture);
}

// Collects the node and its ancestors as they are at this moment, up to but without the scene, and
// ends after a loose node. For a button's parent page on a layer in a scene, that is page and
// layer. Ancestors gained later are not checked. A null node gives an empty list, and the action
// then runs every time.
std::function<void()> whileOnStage(engine::Node* node, std::function<void()> action) {
    std::vector<engine::Weak<engine::Node>> needed;
    // What a script has shown itself, it may show elsewhere.
    for (; node && !dynamic_cast<engine::Scene*>(node); node = node->loose() ? nullptr : node->parent())
        needed.emplace_back(node);
    // The references are weak, so that a handler doesn't keep its screen alive. One that has
    // expired counts as not there and blocks the action.
    return [needed = std::move(needed), action = std::move(action)] {
        const auto isThere = [](const auto& part) { return part && part->running(); };
        if (std::all_of(needed.begin(), needed.end(), isThere)) action();
    };
}

// The guard watches the parent and what lies above it, not the button itself.
QXButton* addButton(engine::Node* parent, const PartAt& place, std::function<void()> tapped) {
    QXButton* button = QXButton::create(place.picture);
    button->onTap([tapped = whileOnStage(parent, std::move(tapped))](QXButton*) { tapped(); });
    return put(parent, button, place);
}

engine::Label* addText(engine::Node* parent, const std::string& text, engine::Vec2 at, const TextLook& look) {
    engine::Label* label =
        engine::Label::create(text, {"serif", look.size, {look.width, 0}, engine::Align::centre});
    label->setColour(look.colour);
    return put(parent, label, {nullptr, at});
}

// Moving the anchor to the middle of the left edge lets longer texts grow to the right only.
engine::Label* addLeftText(engine::Node* parent, const std::string& text, engine::Vec2 at,
                           const TextLook& look) {
    engine::Label* label = addText(parent, text, at, look);
    label->setAnchor({0, 0.5f});
    return label;
}

// Names of other players may hold line breaks, which would run into the next row.
void shrinkToFit(engine::Label* text, float width) {
    // The line breaks must go before the width is measured. A text 200 wide in a room of 126 is
    // scaled to 0.63; a narrower one keeps scale 1. The lower bound of 1 avoids dividing by zero
    // when the text is empty.
    text->setText(inOneLine(text->text()));
    text->setScale(std::min(1.0f, width / std::max(text->contentSize().width, 1.0f)));
}

QXMarkupTextBox* addMarkup(engine::Node* parent, const std::string& text, engine::Vec2 at, float width) {
    return put(parent, QXMarkupTextBox::create(width, text), {nullptr, at});
}

std::string backdropPicture(const std::string& name) {
    constexpr int highDefinition = 2;
    return name + (GameGlobal::instance()->getSystemInfo() == highDefinition ? "_hd.jpg" : ".jpg");
}

// PartAt holds a bare pointer. The temporary string behind it lives until the end of this
// statement, which is long enough for the call.
void addBackdrop(engine::Node* parent, const std::string& name) {
    addPicture(parent, {backdropPicture(name).c_str(), engine::windowCentre()});
}

// Overwrites the opacity of each descendant, so a part that was half transparent ends up like the
// rest.
void setOpacityOfAll(engine::Node* node, int opacity) {
    node->setOpacity(opacity);
    for (const auto& child : node->children()) setOpacityOfAll(child, opacity);
}

// Walks the tree anew at each step, so children added during the fade are caught as well.
engine::TimedAction* fadeOfAll(float seconds, int from, int to) {
    return engine::tween(
        seconds, static_cast<float>(from), static_cast<float>(to),
        [](engine::Node* node, float opacity) { setOpacityOfAll(node, static_cast<int>(opacity)); });
}

void setGrey(engine::Node* node, bool grey) {
    node->setShader(grey ? engine::shaders().find("QXShader_GreyColor") : nullptr);
}

// Without its picture the band is a plain node that still carries the text. The label comes first
// because the band is measured from it: a text 100 wide at size 20 gives a band of 180 by 32.
engine::Node* createBand(const std::string& text, const TextLook& look) {
    engine::Node* band = engine::NineSlice::create("ui/public/uitip_bg.png");
    if (!band) band = engine::Node::create();
    engine::Label* label = addText(band, text, {}, look);
    band->setContentSize({label->contentSize().width + 4 * look.size, 1.6f * look.size});
    label->setPosition(engine::Rect({}, band->contentSize()).centre());
    return band;
}

// The words are measured on one line first and wrapped only beyond 180. Words of 100 by 20 give a
// paper of 124 by 38, and the tail makes the bubble 48 high. It pops up in 0.6 seconds, stays for
// the given time, fades for one second and then removes itself.
engine::Node* speechBubble(const std::string& text, float seconds) {
    constexpr float widest = 180, fontSize = 17, edge = 12, tail = 10;
    engine::Label* words = engine::Label::create(text, fontSize);
    if (words->contentSize().width > widest)
        words->setStyle({"serif", fontSize, {widest, 0}, engine::Align::centre, engine::VerticalAlign::top});
    words->setColour({30, 20, 16});
    const engine::Size size = {words->contentSize().width + 2 * edge,
                               words->contentSize().height + 2 * edge - 6};

    engine::Node* bubble = engine::Node::create();
    bubble->setContentSize({size.width, size.height + tail});
    bubble->setAnchor({0.5f, 0});
    if (engine::NineSlice* paper = engine::NineSlice::create("ui/hud/talk.png")) {
        paper->setAnchor({});
        paper->setPosition({0, tail});
        paper->setContentSize(size);
        bubble->addChild(paper);
    }
    // The tail's centre lies 2 above the lower edge of the paper, so that the two overlap without
    // a gap.
    addPicture(bubble, {"ui/hud/talk_tail.png", {size.width / 2, tail + 2}});
    words->setAnchor({0.5f, 0.5f});
    words->setPosition({size.width / 2, tail + size.height / 2});
    bubble->addChild(words, 1);

    bubble->setScale(0.1f);
    bubble->runAction(
        engine::sequence({engine::scaleTo(0.3f, 0.8f), engine::scaleTo(0.2f, 1.3f), engine::scaleTo(0.1f, 1),
                          engine::delay(seconds), fadeOfAll(1, 255, 0), engine::removeSelf()}));
    return bubble;
}
