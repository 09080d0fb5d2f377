/*
 * Builds, stacks, draws and operates the panels above the game. show() turns a Panel into nodes
 * through build() and appends it to a list that runs from lowest to topmost: draw() walks it
 * forwards, at() backwards. touch() remembers the panel on which a finger came down, and that
 * panel gets its later moves as scrolling and its release as a possible tap. Layout is in points
 * from the bottom left, while touches come in pixels from the top left.
 */
#include "engine/app/panels.h"

#include <algorithm>

#include "engine/app/director.h"
#include "engine/render/nine_slice.h"
#include "engine/text/label.h"

namespace engine {
namespace {

constexpr float areaHeight = 768, margin = 24, buttonHeight = 52, buttonWidth = 180;
constexpr float centredWidth = 640, titleSize = 26, textSize = 21;
constexpr float tapReach = 12;  // a finger that moved farther was scrolling
constexpr ColourA back{28, 33, 44, 255}, buttonBack{139, 38, 28, 255};
constexpr Colour titleColour{240, 205, 130}, textColour{255, 244, 214};

Node* addBox(Node* parent, const std::string& picture, ColourA colour, const Rect& place) {
    Node* box = picture.empty() ? nullptr : NineSlice::create(picture);
    if (!box) box = ColourLayer::create(colour);
    box->setAnchor({0, 0});
    box->setContentSize(place.size);
    box->setPosition(place.origin);
    parent->addChild(box);
    return box;
}

// Width 0: as wide as the text.
Label* addLabel(Node* parent, const std::string& text, float size, float width, Colour colour,
                Align align = Align::centre) {
    Label::Style style;
    style.size = size;
    style.box.width = width;
    style.align = align;
    Label* label = Label::create(text, style);
    label->setColour(colour);
    parent->addChild(label);
    return label;
}

std::vector<Node*> addButtons(Node* parent, const std::string& picture,
                              const std::vector<std::string>& answers) {
    std::vector<Node*> buttons;
    // The parent's size must be set by now. Two answers on a width of 640 get slots of 320 with
    // centres at 160 and 480, so the buttons begin at 70 and 390. The 1 avoids a division by zero
    // without answers.
    const float slot = parent->contentSize().width / static_cast<float>(std::max<size_t>(answers.size(), 1));
    float centre = slot / 2;
    for (const std::string& answer : answers) {
        Node* button = addBox(parent, picture, buttonBack,
                              {centre - buttonWidth / 2, margin, buttonWidth, buttonHeight});
        Label* label = addLabel(button, answer, textSize, 0, textColour);
        label->setAnchor({0.5f, 0.5f});
        label->setPosition({buttonWidth / 2, buttonHeight / 2});
        buttons.push_back(button);
        centre += slot;
    }
    return buttons;
}

}  // namespace

// The height is fixed and the width follows the frame's shape: 1920 x 1080 pixels give about 1365
// x 768 points.
Size Panels::area() const {
    const Size frame = director().view().frameSize();
    return {frame.width * areaHeight / frame.height, areaHeight};
}

// With a frame 1536 pixels high the scale is 0.5, so pixel (100, 200) becomes point (50, 668);
// toPixel() leads back.
Vec2 Panels::toPoint(Vec2 pixel) const {
    const float scale = areaHeight / director().view().frameSize().height;
    return {pixel.x * scale, areaHeight - pixel.y * scale};
}

Vec2 Panels::toPixel(Vec2 point) const {
    const float scale = director().view().frameSize().height / areaHeight;
    return {point.x * scale, (areaHeight - point.y) * scale};
}

Panels::Open Panels::build(int id, Panel panel) const {
    const float width = panel.area
                            ? panel.area->size.width * areaHeight / director().view().frameSize().height
                            : centredWidth;
    const Ref<Node> node = Node::create();
    const Align align = panel.area ? Align::left : Align::centre;
    Label* title = addLabel(node, panel.title, titleSize, width - 2 * margin, titleColour, align);
    Node* text = panel.content ? panel.content(width - 2 * margin)
                               : addLabel(node, panel.text, textSize, width - 2 * margin, textColour, align);
    if (panel.content) node->addChild(text);

    // With a title 30 high, a text 100 high and one answer, `above` is 78, `below` 100 and the
    // height 278. A text 1000 high would need 1178, so the panel stops at 768 and leaves the text
    // 590.
    const float below = panel.answers.empty() ? margin : 2 * margin + buttonHeight;
    const float above = panel.title.empty() ? margin : 2 * margin + title->contentSize().height;
    float height = std::min(above + text->contentSize().height + below, areaHeight);
    Vec2 corner{(area().width - width) / 2, (areaHeight - height) / 2};
    if (panel.area) {
        // In pixels y grows downwards, so top(), the larger y, is the lower edge on the screen and
        // gives the panel's bottom left corner.
        corner = toPoint({panel.area->left(), panel.area->top()});
        height = toPoint(panel.area->origin).y - corner.y;
    }
    node->setContentSize({width, height});
    node->setPosition(corner);
    title->setAnchor({0, 1});
    title->setPosition({margin, height - margin});
    text->setAnchor({0, 1});
    text->setPosition({margin, height - above});
    const Ref<Node> background = addBox(node, backPicture_, back, {{}, node->contentSize()});
    // Made last because it needs the final size, yet it must lie behind the text.
    background->setZ(-1);
    std::vector<Node*> buttons = addButtons(node, buttonPicture_, panel.answers);
    // `text` and the buttons are plain pointers into the tree that `node` keeps alive.
    return {id, std::move(panel), node, text, height - above, height - above - below, std::move(buttons)};
}

// Counts for panels built from now on; an open one keeps its look until setContent() rebuilds it.
void Panels::setPictures(std::string back, std::string button) {
    backPicture_ = std::move(back);
    buttonPicture_ = std::move(button);
}

int Panels::show(Panel panel) {
    // A check that fails in every frame would bury the game.
    const auto same = std::find_if(open_.begin(), open_.end(), [&](const Open& open) {
        return !panel.area && !panel.answered && open.panel.text == panel.text &&
               open.panel.title == panel.title;
    });
    // The caller gets the id of the panel that is already open. One with an area or a callback is
    // not merged, as its place or its answer matters.
    if (same != open_.end()) return same->id;
    open_.push_back(build(++lastId_, std::move(panel)));
    return lastId_;
}

// Rebuilds the panel where it stands, so its id, its place in the stack and the fingers held on it
// remain good. Scrolling starts again from the top. An unknown id is ignored.
void Panels::setContent(int id, std::function<Node*(float width)> content) {
    if (Open* open = find(id)) {
        open->panel.content = std::move(content);
        *open = build(id, open->panel);
    }
}

// Fingers held on the panel stay in held_: touch() goes on taking them until they are lifted, so
// the game does not get the rest of such a gesture.
void Panels::close(int id) {
    open_.erase(std::remove_if(open_.begin(), open_.end(), [&](const Open& open) { return open.id == id; }),
                open_.end());
}

// The pointer leads into open_ and is good only until a panel is added or removed.
Panels::Open* Panels::find(int id) {
    const auto found =
        std::find_if(open_.begin(), open_.end(), [&](const Open& open) { return open.id == id; });
    return found == open_.end() ? nullptr : &*found;
}

// Goes from the topmost down. A panel without an area matches wherever the point is, so nothing
// beneath it is reached.
Panels::Open* Panels::at(Vec2 point) {
    const auto found = std::find_if(open_.rbegin(), open_.rend(), [&](const Open& open) {
        return !open.panel.area || open.node->worldBox().contains(point);
    });
    return found == open_.rend() ? nullptr : &*found;
}

bool Panels::touch(TouchPhase phase, int finger, Vec2 pixel) {
    const Vec2 point = toPoint(pixel);
    if (phase == TouchPhase::began) {
        const Open* under = at(point);
        held_.erase(finger);  // it may have been cancelled on a panel
        if (under) held_[finger] = {under->id, point, point};
        return under;
    }
    // A finger that was down before the panel opened still belongs to the game.
    const auto held = held_.find(finger);
    if (held == held_.end()) return false;
    Open* open = find(held->second.panel);
    if (open && phase == TouchPhase::moved) scroll(*open, point.y - held->second.last.y);
    held->second.last = point;
    if (phase == TouchPhase::moved) return true;
    // A cancelled finger never taps. The distance is taken in points between start and end, not
    // along the way.
    const bool tapped = phase == TouchPhase::ended && (point - held->second.start).length() < tapReach;
    held_.erase(held);
    // Comes last, because the callback may change open_ and leave `open` dangling.
    if (open && tapped) tap(*open, point);
    return true;
}

void Panels::scroll(Open& open, float by) const {
    // A text 1000 high in a room of 590 hides 410, so its upper edge may rise by up to 410 above
    // textTop and no further. One that fits does not move.
    const float hidden = open.text->contentSize().height - open.textRoom;
    const Vec2 at = open.text->position();
    if (hidden > 0)
        open.text->setPosition({at.x, std::clamp(at.y + by, open.textTop, open.textTop + hidden)});
}

void Panels::tap(const Open& open, Vec2 point) {
    const auto hit = std::find_if(open.buttons.begin(), open.buttons.end(),
                                  [&](const Node* button) { return button->worldBox().contains(point); });
    const bool any = open.buttons.size() == 1;
    // With several answers a tap beside them does nothing. Without answers there is no button to
    // hit, so only close() or closeAll() removes the panel.
    if (hit == open.buttons.end() && !any) return;
    const int answer = any ? 0 : static_cast<int>(hit - open.buttons.begin());
    // Copied first, since close() destroys the panel that `open` refers to. Closing before the
    // call lets the callback show the next panel.
    const auto answered = open.panel.answered;
    close(open.id);
    if (answered) answered(answer);
}

void Panels::draw() {
    if (open_.empty()) return;
    const Size frame = director().view().frameSize();
    renderer().beginPass(Rect({}, area()), Rect({}, frame));
    for (const Open& open : open_) {
        // Keeps a scrolled text from being drawn outside its panel.
        renderer().pushClip(open.node->worldBox());
        open.node->visit(renderer(), {});
        renderer().popClip();
    }
    renderer().flush();
}

std::vector<const Node*> Panels::nodes() const {
    std::vector<const Node*> result;
    for (const Open& open : open_) result.push_back(open.node);
    return result;
}

Panels& panels() {
    // Never destroyed, so it can still be used while other statics are torn down at exit.
    static Panels& shared = *new Panels;
    return shared;
}

}  // namespace engine
