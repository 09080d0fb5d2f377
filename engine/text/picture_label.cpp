/*
 * Lays out texts from ready-made pictures, one piece for each character that has one. setText()
 * stores the text, empties the pieces and has the subclass's layOut() fill them and set the
 * content size; draw() only hands them on. layOut() uses the font or texture unchecked, so each
 * init() gets it before the first setText().
 */
#include "engine/text/picture_label.h"

#include "engine/base/utf8.h"

namespace engine {

void PictureLabel::setText(const std::string& text) {
    text_ = text;
    tally_.set(text.size());
    pieces_.clear();
    layOut(pieces_);
}

void PictureLabel::draw(Renderer& renderer, const Affine& world) {
    drawPieces(renderer, pieces_, world, tint(), material(nullptr));
}

BitmapLabel* BitmapLabel::create(const std::string& text, const std::string& fontPath) {
    return make<BitmapLabel>(text, fontPath);
}

bool BitmapLabel::init(const std::string& text, const std::string& fontPath) {
    font_ = BitmapFont::load(fontPath);
    if (!font_) return false;
    setText(text);
    return true;
}

void BitmapLabel::setFont(BitmapFont* font) {
    // The old pieces point to the old font's pages, so they are rebuilt at once although the text
    // is the same. Null is not allowed, as layOut() reads the line height.
    font_ = font;
    setText(text());
}

void BitmapLabel::layOut(std::vector<Piece>& pieces) {
    float widest = 0;
    Vec2 pen;  // downwards from the top until the height is known
    for (size_t at = 0; at < text().size();) {
        const char32_t character = utf8::next(text(), at);
        if (character == '\n') {
            pen = {0, pen.y + font_->lineHeight()};
            continue;
        }
        const BitmapFont::Character* found = font_->find(character);
        // A character the font lacks takes no room.
        if (!found) continue;
        const Vec2 corner = pen + found->offset;
        pieces.push_back({found->page, {corner, found->source.size}, found->source});
        pen.x += found->advance;
        widest = std::max(widest, pen.x);
    }
    const float height = pen.y + font_->lineHeight();
    // Turns the downward places over: in a text 40 high, a picture 10 high that starts 5 below the
    // top has top() 15 and gets its lower edge at 25.
    for (Piece& piece : pieces) piece.place.origin.y = height - piece.place.top();
    setContentSize({widest, height});
}

DigitLabel* DigitLabel::create(const std::string& text, const Strip& strip) {
    return make<DigitLabel>(text, strip);
}

bool DigitLabel::init(const std::string& text, const Strip& strip) {
    strip_ = strip;
    texture_ = textures().load(strip.picture);
    // layOut() divides by the cell's sides, so neither may be 0.
    if (!texture_ || strip.cell.width <= 0 || strip.cell.height <= 0) return false;
    setText(text);
    return true;
}

void DigitLabel::layOut(std::vector<Piece>& pieces) {
    const Size cell = strip_.cell;
    const int columns = static_cast<int>(texture_->size().width / cell.width);
    const int cells = columns * static_cast<int>(texture_->size().height / cell.height);
    float x = 0;
    for (const char character : text()) {
        // Counts cells from the first character: with 10 columns of cells 10 by 20 and `first`
        // '0', 'A' is 17, in column 7 and row 1, so its source starts at 70, 20.
        const int index = character - strip_.first;
        if (index >= 0 && index < cells) {
            const Vec2 source{cell.width * static_cast<float>(index % columns),
                              cell.height * static_cast<float>(index / columns)};
            pieces.push_back({texture_, {{x, 0}, cell}, {source, cell}});
        }
        // A byte without a cell still leaves a gap one cell wide.
        x += cell.width;
    }
    setContentSize({x, cell.height});
}

}  // namespace engine
