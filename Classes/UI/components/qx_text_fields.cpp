/*
 * Text fields whose node keeps the designed size while the text in it grows; only the drawing is
 * shifted, by textOffset. Typed text comes through insertText, where the delegate may take it
 * first and lengthOf, which subclasses redefine, is held against the limit. The keyboard opens or
 * closes when a finger lifts, and its notices move the container up and back. The subclasses
 * differ in how they count, where the text lies and which touches they claim.
 */
#include "Classes/UI/components/qx_text_fields.h"

#include "Classes/UI/components/qx_block_touch_layer.h"
#include "engine/base/utf8.h"
#include "engine/ui/scroll_view.h"

namespace {

// Ahead of buttons, but without keeping touches from them.
constexpr int touchPriority = -128;
constexpr float fieldTapReach = 20;
constexpr float cursorRoom = 3;

}  // namespace

QXCursorTextFieldTTF* QXCursorTextFieldTTF::create(const std::string& placeholder, engine::Size designedSize,
                                                   float fontSize) {
    return engine::make<QXCursorTextFieldTTF>(placeholder, designedSize, fontSize);
}

bool QXCursorTextFieldTTF::init(const std::string& placeholder, engine::Size designedSize, float fontSize) {
    // Stored before the base is set up, so that a setContentSize during that already finds the
    // designed size.
    designedSize_ = designedSize;
    return TextField::init(placeholder, {"serif", fontSize, {}});
}

void QXCursorTextFieldTTF::setDesignedSize(engine::Size size) {
    designedSize_ = size;
    TextField::setContentSize(size);
}

// Takes the given size as that of the text and keeps it for textOffset. The node itself stays at
// the designed size, so neither the clip nor the area for taps grows with the text.
void QXCursorTextFieldTTF::setContentSize(engine::Size size) {
    textSize_ = size;
    TextField::setContentSize(designedSize_);
}

void QXCursorTextFieldTTF::onEnter() {
    TextField::onEnter();
    engine::touches().addTargeted(this, priorityWithin(this, touchPriority), false);
    followKeyboard(this, &QXCursorTextFieldTTF::keyboardWillShow, &QXCursorTextFieldTTF::keyboardWillHide);
}

void QXCursorTextFieldTTF::onLeave() {
    TextField::onLeave();  // closes the keyboard, which moves the container back
    // Has to follow the base call: the field must still hear that the keyboard hides, or the
    // container would stay lifted.
    leaveKeyboard(this);
    engine::touches().remove(this);
}

bool QXCursorTextFieldTTF::isInField(const engine::Touch* touch) const {
    return worldBox().contains(touch->location()) && !engine::isClippedAway(this, touch);
}

// Claims touches outside the field too, since touchEnded must hear of them to close the keyboard.
bool QXCursorTextFieldTTF::touchBegan(engine::Touch*) { return visibleInTree(); }

void QXCursorTextFieldTTF::touchEnded(engine::Touch* touch) {
    const engine::Vec2 move = touch->location() - touch->startLocation();
    // A finger that has moved more than 20 points along either axis was dragging, and the keyboard
    // stays as it is.
    if (std::abs(move.x) > fieldTapReach || std::abs(move.y) > fieldTapReach) return;
    isInField(touch) ? openKeyboard() : closeKeyboard();
}

void QXCursorTextFieldTTF::insertText(const std::string& added) {
    engine::TextFieldDelegate* const asked = delegate();
    // A delegate that returns true has dealt with the input, and nothing is added here.
    if (asked && asked->insertText(this, added)) return;
    if (added == "\n" && !takesLineBreaks()) {
        closeKeyboard();
    } else if (lengthOf(text()) + lengthOf(added) <= maxLength_) {
        // With a limit of 30 and 28 characters present, two more fit, while a piece of three is
        // dropped whole.
        setText(text() + added);
    }
}

NameField* NameField::create(const std::string& placeholder, engine::Size designedSize, float fontSize) {
    constexpr size_t longest = 12;
    auto* field = engine::make<NameField>(placeholder, designedSize, fontSize);
    field->setMaxLength(longest);
    return field;
}

void NameField::insertText(const std::string& added) {
    // Only the first byte is looked at: "a b" arriving in one piece keeps its space, " a" is
    // dropped whole. A carriage return becomes a line break, which the base takes as the sign to
    // close the keyboard.
    if (added[0] != ' ') QXCursorTextFieldTTF::insertText(added == "\r" ? "\n" : added);
}

size_t NameField::lengthOf(const std::string& text) const {
    constexpr unsigned char beyondAscii = 0x80, firstOfLetter = 0xc0;
    size_t length = 0;
    for (const char letter : text) {
        const auto byte = static_cast<unsigned char>(letter);
        // In UTF-8 a letter beyond ASCII starts with a byte from 0xc0 up, and its further bytes
        // lie between 0x80 and 0xbf. The first counts 2 and the others 0, so six such letters fill
        // a name of twelve, however many bytes each one takes.
        length += byte < beyondAscii ? 1 : byte >= firstOfLetter ? 2 : 0;
    }
    return length;
}

size_t QXCursorTextFieldTTF::lengthOf(const std::string& text) const { return engine::utf8::count(text); }

std::string QXCursorTextFieldTTF::masked() const {
    return secure() ? std::string(text().size(), '*') : TextField::masked();
}

void QXCursorTextFieldTTF::refresh() {
    if (secure() && text().empty()) {
        Label::setText({});
    } else {
        TextField::refresh();
    }
}

engine::Vec2 QXCursorTextFieldTTF::textOffset() const {
    // The text starts at the left edge until it and the 3 points for the cursor no longer fit. A
    // text 250 wide in a field of 200 moves by 200 - 250 - 3 = -53, which keeps its end in view.
    return {std::min(0.0f, designedSize_.width - textSize_.width - cursorRoom),
            (designedSize_.height - textSize_.height) / 2};
}

void QXCursorTextFieldTTF::visit(engine::Renderer& renderer, const engine::Affine& parent) {
    if (!visible()) return;
    // The clip is the designed box; without it, a text shifted to the left would stick out of the
    // field.
    renderer.pushClip((parent * localTransform()).apply(engine::Rect({}, contentSize())));
    TextField::visit(renderer, parent);
    renderer.popClip();
}

void QXCursorTextFieldTTF::draw(engine::Renderer& renderer, const engine::Affine& world) {
    const engine::Vec2 offset = textOffset();
    TextField::draw(renderer, world * engine::Affine::translation(offset.x, offset.y));
}

void QXCursorTextFieldTTF::keyboardWillShow(const engine::Rect& keyboard) {
    // Each field on stage follows the keyboard, so only the open one may lift its container.
    if (container_ && isOpen()) lift_.above(keyboard, worldBox(), {container_.get()});
}

void QXCursorTextFieldTTF::keyboardWillHide() {
    if (container_) lift_.back({container_.get()});
}

QXMultiCursorTextFieldTTF* QXMultiCursorTextFieldTTF::create(const std::string& placeholder,
                                                             engine::Size designedSize, float fontSize) {
    return engine::make<QXMultiCursorTextFieldTTF>(placeholder, designedSize, fontSize);
}

bool QXMultiCursorTextFieldTTF::init(const std::string& placeholder, engine::Size designedSize,
                                     float fontSize) {
    QXCursorTextFieldTTF::init(placeholder, designedSize, fontSize);
    setBox({designedSize.width, 0});
    return true;
}

bool QXMultiCursorTextFieldTTF::touchBegan(engine::Touch* touch) {
    // Touches that start elsewhere are left alone and never reach touchEnded. One that starts
    // inside and lifts just outside, within the reach of a tap, still closes the keyboard.
    return visibleInTree() && isInField(touch);
}

engine::Vec2 QXMultiCursorTextFieldTTF::textOffset() const {
    // In a field 100 high, a text of 40 is raised by 60 and so begins at the top. A text of 130
    // gets 0: its last lines stay in view and the clip cuts off the first.
    return {0, std::max(0.0f, contentSize().height - textSize().height)};
}

CursorTextField* CursorTextField::create(const std::string& placeholder, engine::Size designedSize,
                                         float fontSize) {
    return engine::make<CursorTextField>(placeholder, designedSize, fontSize);
}
