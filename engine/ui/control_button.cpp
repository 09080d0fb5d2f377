/*
 * Shows one of four looks, each with an optional background, label, title and title colour. The
 * parts of all looks are children at once; refresh() makes the right ones visible and writes title
 * and colour to the label. Replacing a part runs fitSize() and then refresh(). A press runs a
 * tagged scale action, with restScale_ as the way back.
 */
#include "engine/ui/control_button.h"

#include "engine/action/actions.h"
#include "engine/text/label.h"
#include "engine/ui/sizes.h"

namespace engine {
namespace {

constexpr float pressedZoom = 1.1f, zoomSeconds = 0.05f;
constexpr int zoomTag = 0xCCCB01;
constexpr int backgroundZ = 0, titleZ = 1;
constexpr ControlState states[] = {ControlState::normal, ControlState::highlighted, ControlState::disabled,
                                   ControlState::selected};

}  // namespace

ControlButton* ControlButton::create(Node* background, Node* title) {
    return make<ControlButton>(background, title);
}

ControlButton* ControlButton::create(const std::string& title, float fontSize, Node* background) {
    return create(background, Label::create(title, fontSize));
}

bool ControlButton::init(Node* background, Node* title) {
    if (title) setTitleLabel(title);
    if (background) setBackground(background);
    return true;
}

// The place in states is the place in looks_. disabled is third and gives 2; a number such as 3 is
// not found, so the distance is 4 and 4 % 4 gives 0.
size_t ControlButton::indexOf(ControlState state) {
    // Scripts and layout files may hold any number: an unknown one counts as the first.
    return (std::find(std::begin(states), std::end(states), state) - std::begin(states)) % std::size(states);
}

void ControlButton::replacePart(Ref<Node>& part, Node* node, int z) {
    if (part == node) return;
    if (part) removeChild(part);
    part = node;
    if (node) {
        node->setAnchor({0.5f, 0.5f});
        addChild(node, z);
    }
    fitSize();
    refresh();
}

void ControlButton::setBackground(Node* background, ControlState state) {
    replacePart(look(state).background, background, backgroundZ);
}

Node* ControlButton::background(ControlState state) const {
    const Ref<Node>& own = look(state).background;
    return own ? own : look(ControlState::normal).background;
}

void ControlButton::setTitleLabel(Node* label, ControlState state) {
    replacePart(look(state).label, label, titleZ);
}

Node* ControlButton::titleLabel(ControlState state) const {
    const Ref<Node>& own = look(state).label;
    return own ? own : look(ControlState::normal).label;
}

// With a label that came with Play, setting Wait for disabled first stores Play as the normal
// title. The shared label then shows Wait while disabled, and title() still finds Play when the
// button is enabled again.
void ControlButton::setTitle(const std::string& title, ControlState state) {
    Look& normal = look(ControlState::normal);
    // The label will show other texts in between: remember the one it came with.
    if (!normal.title) normal.title = this->title();
    look(state).title = title;
    refresh();
}

// Stored titles count before the label's text, so once a normal title is stored, refresh() writes
// it also to the separate label of a state without a title of its own. A label that is no
// TextHolder gives an empty string.
std::string ControlButton::title(ControlState state) const {
    if (const auto& own = look(state).title) return *own;
    if (const auto& normal = look(ControlState::normal).title) return *normal;
    const auto* holder = dynamic_cast<const TextHolder*>(titleLabel(state));
    return holder ? holder->text() : std::string();
}

void ControlButton::setTitleColour(Colour colour, ControlState state) {
    Look& normal = look(ControlState::normal);
    // Kept before refresh() tints the shared label, or the normal colour could not be found again.
    if (!normal.titleColour) normal.titleColour = titleColour();
    look(state).titleColour = colour;
    refresh();
}

Colour ControlButton::titleColour(ControlState state) const {
    if (const auto& own = look(state).titleColour) return *own;
    if (const auto& normal = look(ControlState::normal).titleColour) return *normal;
    const Node* label = titleLabel(state);
    return label ? label->colour() : Colour();
}

void ControlButton::setPreferredSize(Size size) {
    preferredSize_ = size;
    fitSize();
}

void ControlButton::fitSize() {
    if (preferredSize_ != Size()) {
        setContentSize(preferredSize_);
    } else if (const Node* shape = background() ? background() : titleLabel()) {
        setContentSize(shownSize(shape));
    }
}

void ControlButton::setContentSize(Size size) {
    Control::setContentSize(size);
    // Hidden looks are placed too, so a change of state needs no new layout. At 200 by 80 each
    // part is centred on (100, 40), which relies on the middle anchor from replacePart().
    for (Look& look : looks_) {
        if (look.background && preferredSize_ != Size()) stretch(look.background, size);
        for (Node* part : {look.background.get(), look.label.get()}) {
            if (part) part->setPosition({size.width / 2, size.height / 2});
        }
    }
}

void ControlButton::refresh() {
    Node* shownBackground = background(state());
    Node* shownLabel = titleLabel(state());
    for (const Look& look : looks_) {
        if (look.background) look.background->setVisible(look.background == shownBackground);
        if (look.label) look.label->setVisible(look.label == shownLabel);
    }
    if (!shownLabel) return;
    shownLabel->setColour(titleColour(state()));
    auto* holder = dynamic_cast<TextHolder*>(shownLabel);
    if (holder && holder->text() != title(state())) holder->setText(title(state()));
}

void ControlButton::setColour(Colour colour) {
    Control::setColour(colour);
    for (const Look& look : looks_) {
        // A script may have named the button itself, or one that holds it: that would never end.
        if (look.background && look.background->parent() == this) look.background->setColour(colour);
    }
}

void ControlButton::setOpacity(int opacity) {
    Control::setOpacity(opacity);
    for (const Ref<Node>& child : children()) child->setOpacity(opacity);
}

void ControlButton::setHighlighted(bool highlighted) {
    Control::setHighlighted(highlighted);
    if (zoomOnTouch_ && highlighted && state() == ControlState::highlighted) {
        // A press during the way back finds the scale still at, say, 1.05. Keeping the first rest
        // scale of 1 makes the target 1.1 again and not 1.155.
        if (!restScale_) restScale_ = {scaleX(), scaleY()};
        zoomTo(pressedZoom);
    } else if (restScale_) {
        zoomTo(1);
    }
}

// Needs restScale_ to be set. Stopping the running zoom also drops its closing call, which would
// otherwise clear restScale_ under a new press.
void ControlButton::zoomTo(float factor) {
    stopActionByTag(zoomTag);
    const Vec2 target = *restScale_ * factor;
    TimedAction* zoom = scaleTo(zoomSeconds, target.x, target.y);
    if (factor == 1) zoom = sequence({zoom, call([this] { restScale_.reset(); })});
    runAction(zoom->setTag(zoomTag));
}

void ControlButton::onLeave() {
    // Releases the press first, which may start a zoom back; the lines below replace that by
    // setting the scale at once.
    Control::onLeave();
    // Nothing moves off stage: the zoom would stay.
    if (!restScale_) return;
    stopActionByTag(zoomTag);
    setScale(restScale_->x, restScale_->y);
    restScale_.reset();
}

}  // namespace engine
