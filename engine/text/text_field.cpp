/*
 * Adds typing to a label. Typed text, letters still being composed and the placeholder are kept
 * apart, and refresh() picks what the label shows. Input goes to the delegate first, which can
 * take it over; otherwise it changes the typed text through setText() or, for a line break, closes
 * the keyboard.
 */
#include "engine/text/text_field.h"

#include "engine/base/clock.h"
#include "engine/base/utf8.h"

namespace engine {

namespace {

constexpr float cursorWidth = 2;
constexpr int blinkMilliseconds = 500;
constexpr Colour placeholderColour{127, 127, 127};

}  // namespace

TextField* TextField::create(const std::string& placeholder, const Style& style) {
    return make<TextField>(placeholder, style);
}

bool TextField::init(const std::string& placeholder, const Style& style) {
    placeholder_ = placeholder;
    // The placeholder becomes the label's text only; typed_ stays empty.
    return Label::init(placeholder, style);
}

// While the field is still whole: observers of the keyboard may look at it.
TextField::~TextField() { inputMethod().drop(this); }

void TextField::setText(const std::string& text) {
    typed_ = text;
    refresh();
}

void TextField::setSecure(bool secure) {
    secure_ = secure;
    refresh();
}

void TextField::setDelegate(TextFieldDelegate* delegate) {
    delegate_ = delegate;
    // An Object is remembered a second time, so that delegate() gives null once delegateObject_ is
    // empty. The end of any other delegate goes unnoticed here, so setDelegate(nullptr) must come
    // before it.
    auto* const object = dynamic_cast<Object*>(delegate);
    delegateIsObject_ = object != nullptr;
    delegateObject_ = object;
}

TextFieldDelegate* TextField::delegate() const {
    return delegateIsObject_ && !delegateObject_ ? nullptr : delegate_;
}

// One star a character, not a byte: "aé" has three bytes and shows two stars.
std::string TextField::masked() const { return secure_ ? std::string(utf8::count(typed_), '*') : typed_; }

void TextField::setPlaceholder(const std::string& placeholder) {
    placeholder_ = placeholder;
    refresh();
}

// Label's own setText(), because the override here would store the shown text as typed and call
// refresh() again without end.
void TextField::refresh() { Label::setText(showsPlaceholder() ? placeholder_ : masked() + composed_); }

ColourA TextField::textColour() const {
    const ColourA colour = tint();
    // Keeps the tint's alpha, so a placeholder fades along with its field.
    return showsPlaceholder() ? ColourA(placeholderColour, colour.a) : colour;
}

bool TextField::mayAttach() {
    TextFieldDelegate* const asked = delegate();
    return !asked || asked->mayOpenKeyboard(this);
}

bool TextField::mayDetach() {
    TextFieldDelegate* const asked = delegate();
    return !asked || asked->mayCloseKeyboard(this);
}

void TextField::insertText(const std::string& text) {
    TextFieldDelegate* const asked = delegate();
    // True means that the delegate has dealt with the text, and nothing is added.
    if (asked && asked->insertText(this, text)) return;
    if (text == "\n") {
        closeKeyboard();
    } else {
        setText(typed_ + text);
    }
}

void TextField::deleteBackward() {
    const std::string_view rest = utf8::withoutLast(typed_);
    TextFieldDelegate* const asked = delegate();
    // What lies behind `rest` is the whole last character: for "aé", `rest` is one byte and the
    // delegate gets the other two. It is not asked when nothing is typed.
    if (typed_.empty() || (asked && asked->deleteBackward(this, typed_.substr(rest.size())))) return;
    // Worked out anew, since the delegate may have changed typed_, and `rest` would then look into
    // the old string.
    setText(std::string(utf8::withoutLast(typed_)));
}

void TextField::compose(const std::string& letters) {
    // A secure field shows no letters in progress, as they would appear unmasked.
    composed_ = secure_ ? std::string() : letters;
    refresh();
}

void TextField::onLeave() {
    Label::onLeave();
    // Off stage nobody could close it any more, so a refusal does not count.
    closeKeyboard();
    inputMethod().drop(this);
}

void TextField::draw(Renderer& renderer, const Affine& world) {
    Label::draw(renderer, world);
    // Shown in even half seconds and hidden in odd ones: 1200 / 500 is 2, so the cursor is
    // visible.
    if (isOpen() && clock().milliseconds() / blinkMilliseconds % 2 == 0) drawCursor(renderer, world);
}

void TextField::drawCursor(Renderer& renderer, const Affine& world) {
    const Vec2 base = showsPlaceholder() ? textBegin() : textEnd();
    // At size 20 the bar reaches from 4 below the base line to 18 above it.
    const float bottom = base.y - style().size * 0.2f, top = base.y + style().size * 0.9f;
    const auto corner = [&](float x, float y) {
        const Vec2 at = world.apply(Vec2{x, y});
        return Vertex{at.x, at.y, tint(), 0, 0};
    };
    const Quad bar{{corner(base.x, bottom), corner(base.x + cursorWidth, bottom), corner(base.x, top),
                    corner(base.x + cursorWidth, top)}};
    renderer.draw(material(nullptr), &bar, 1);
}

}  // namespace engine
