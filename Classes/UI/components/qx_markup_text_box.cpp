/*
 * Turns marked-up text into one label per piece. layOut parses the text and breaks it into rows,
 * then showRows makes labels for the rows that fit the height. A new text, width or set of options
 * runs all of this, while centreRows needs only showRows. Underlines are no nodes but a list that
 * draw paints.
 */
#include "Classes/UI/components/qx_markup_text_box.h"

#include "engine/app/director.h"
#include "engine/render/shapes.h"

namespace {

constexpr float underlineHeight = 2;

}  // namespace

QXMarkupTextBox* QXMarkupTextBox::create() { return create(engine::director().windowSize().width, {}); }

QXMarkupTextBox* QXMarkupTextBox::create(float width, const std::string& text, const MarkupOptions& options) {
    return engine::make<QXMarkupTextBox>(width, text, options);
}

QXRichTextLabel* QXRichTextLabel::create(float width, const std::string& text, const MarkupOptions& options) {
    return engine::make<QXRichTextLabel>(width, text, options);
}

bool QXMarkupTextBox::init(float width, const std::string& text, const MarkupOptions& options) {
    width_ = std::trunc(width);
    options_ = options;
    // The anchor is the edge that stays put as the text grows: the bottom with fromBottom,
    // otherwise the top.
    setAnchor({0, options.fromBottom ? 0.0f : 1.0f});
    setText(text);
    return true;
}

void QXMarkupTextBox::setText(const std::string& text) {
    text_ = text;
    layOut();
}

// Seen from the next layout on; the rows on show stay as they are.
void QXMarkupTextBox::setDefault(const TextStyle& style) { defaults_ = {style, true}; }

void QXMarkupTextBox::setMaxWidth(float width) {
    width_ = std::trunc(width);
    layOut();
}

void QXMarkupTextBox::setOptions(const MarkupOptions& options) {
    if (options.fromBottom != options_.fromBottom) setAnchor({0, options.fromBottom ? 0.0f : 1.0f});
    options_ = options;
    layOut();
}

void QXMarkupTextBox::centreRows() {
    centred_ = true;
    showRows();
}

void QXMarkupTextBox::layOut() {
    styled_ = parseMarkup(text_, options_.xmlSafe, defaults_);
    rows_ = layOutRows(styled_, width_, wrap_);
    showRows();
}

void QXMarkupTextBox::showRows() {
    // Takes every child, so a node that others add to the box is lost at the next layout.
    removeAllChildren();
    underlines_.clear();
    const float all = rows_.height();
    const float shown = options_.showHeight > 0 ? options_.showHeight : all;
    const auto isShown = [&](const TextRow& row) {
        // Rows are shown whole or not at all. Of three rows of 30 with a showHeight of 70, the
        // first two are shown, or the last two with fromBottom.
        return options_.fromBottom ? all - row.top <= shown : row.top + row.height <= shown;
    };

    // Starts inside out for min and max. With no row shown, the height would come out negative and
    // is held at 0 below.
    float top = all, bottom = 0, right = 0;
    for (const TextRow& row : rows_.rows) {
        if (!isShown(row)) continue;
        top = std::min(top, row.top);
        bottom = std::max(bottom, row.top + row.height);
    }
    std::vector<float> ends(rows_.rows.size());
    // Later pieces overwrite earlier ones, so this relies on the pieces of a row coming from left
    // to right.
    for (const TextPiece& piece : rows_.pieces) ends[piece.row] = piece.x + piece.width;
    for (const TextPiece& piece : rows_.pieces) {
        const TextRow& row = rows_.rows[piece.row];
        if (!isShown(row)) continue;
        // A row that ends at 200 in a width of 300 moves right by 50.
        const float x = piece.x + (centred_ ? (width_ - ends[piece.row]) / 2 : 0);
        const TextStyle& style = *piece.style;
        // Rows are measured down from the top, nodes up from the bottom. Two shown rows of 30 get
        // 30 and 0.
        const float y = bottom - (row.top + row.height);
        engine::Label* label = engine::Label::create(piece.text, {style.font, style.size, {}});
        label->setAnchor({0, 0});
        // Only the label is raised by lift_; the underline stays at the foot of the row.
        label->setPosition({x, y + std::trunc(row.height * lift_)});
        label->setColour(style.colour);
        label->setOpacity(opacity());
        addChild(label);
        if (style.underlined) underlines_.push_back({{x, y, piece.width, underlineHeight}, style.colour});
        right = std::max(right, x + piece.width);
    }
    // A single row that is not centred is as wide as its text. Hidden rows count here, too.
    setContentSize({rows_.rows.size() > 1 || centred_ ? width_ : right, std::max(bottom - top, 0.0f)});
}

void QXMarkupTextBox::setOpacity(int opacity) {
    Node::setOpacity(opacity);
    for (const auto& label : children()) label->setOpacity(opacity);
}

void QXMarkupTextBox::draw(engine::Renderer& renderer, const engine::Affine& world) {
    engine::Shapes shapes(renderer, world);
    for (const Underline& line : underlines_)
        shapes.fillRect(line.place, {line.colour, static_cast<uint8_t>(opacity())});
}

// Reads the parsed text and not the labels, so rows cut off by showHeight are included.
std::string QXMarkupTextBox::shownText() const {
    std::string all;
    for (const StyledText& part : styled_) all += part.text;
    return all;
}
