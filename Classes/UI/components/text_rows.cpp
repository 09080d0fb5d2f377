#include "Classes/UI/components/text_rows.h"

#include "engine/base/utf8.h"
#include "engine/text/font.h"

namespace {

// Chinese and its like, where every character may begin a row.
bool standsAlone(char32_t character) { return character >= 0x2000; }

bool isInWord(char32_t character) {
    constexpr char32_t unbroken = 0xA0;  // a space at which no row ends
    return character == unbroken || (character < 0x80 && std::isalnum(static_cast<int>(character))) ||
           character == '\'' || (character >= 0xC0 && !standsAlone(character));
}

// The comma of 16,200 or the point of 1.5.
bool isInNumber(std::string_view text, size_t at) {
    const auto isDigit = [text](size_t i) { return i < text.size() && text[i] >= '0' && text[i] <= '9'; };
    return (text[at] == ',' || text[at] == '.') && at > 0 && isDigit(at - 1) && isDigit(at + 1);
}

// Length of the line break at that place: CR, LF, both together, or a backslash and an n; else 0.
size_t lineBreakAt(std::string_view text, size_t at) {
    const char first = text[at], second = at + 1 < text.size() ? text[at + 1] : 0;
    if (first == '\n') return 1;
    if (first == '\r') return second == '\n' ? 2 : 1;
    return first == '\\' && second == 'n' ? 2 : 0;
}

class RowSetter {
  public:
    RowSetter(float width, Wrap wrap) : width_(width), wrap_(wrap) {}

    void add(const StyledText& styled) {
        text_ = styled.text;
        style_ = &styled.style;
        engine::Font& font = engine::Font::named(style_->font);
        lineHeight_ = font.lineHeight(style_->size);
        begin_ = breakAt_ = 0;
        for (size_t at = 0; at < text_.size();) {
            if (const size_t length = lineBreakAt(text_, at)) {
                endPiece(at, x_);
                if (rowHeight_ == 0) rowHeight_ = lineHeight_;
                endRow();
                begin_ = breakAt_ = at += length;
                continue;
            }
            size_t next = at;
            const char32_t character = engine::utf8::next(text_, next);
            const float advance = font.glyph(character).advance * style_->size;
            const bool fits = x_ == 0 || x_ + advance < width_;
            if (!fits && character != ' ') {
                at = wrapBefore(at, character);
                continue;
            }
            // A space hangs over the edge rather than begin a row.
            x_ = fits ? x_ + advance : width_;
            if (!isInWord(character) && !isInNumber(text_, at)) {
                breakAt_ = next;
                breakX_ = x_;
            }
            at = next;
        }
        endPiece(text_.size(), x_);
    }

    TextRows finish() {
        // Text of no height stands in a row, too.
        const bool open = !result_.pieces.empty() && result_.pieces.back().row == result_.rows.size();
        if (open || rowHeight_ > 0) endRow();
        return std::move(result_);
    }

  private:
    // Ends the row somewhere before the character that no longer fits; gives where the next one begins.
    size_t wrapBefore(size_t at, char32_t character) {
        if (wrap_ == Wrap::letters || standsAlone(character)) {
            endPiece(at, x_);
        } else if (breakAt_ > begin_) {
            endPiece(breakAt_, breakX_);
        } else if (pieceX_ == 0) {
            endPiece(at, x_);  // a word wider than the box
        }
        endRow();
        return breakAt_ = begin_;
    }

    void endPiece(size_t end, float x) {
        if (end <= begin_) return;
        result_.pieces.push_back({std::string(text_.substr(begin_, end - begin_)), style_,
                                  result_.rows.size(), pieceX_, x - pieceX_});
        rowHeight_ = std::max(rowHeight_, lineHeight_);
        begin_ = end;
        pieceX_ = x;
    }

    void endRow() {
        result_.rows.push_back({result_.height(), rowHeight_});
        x_ = pieceX_ = rowHeight_ = 0;
    }

    const float width_;
    const Wrap wrap_;
    TextRows result_;
    float x_ = 0, rowHeight_ = 0;

    // The text that is being set, and the part of it that is not in a piece yet.
    std::string_view text_;
    const TextStyle* style_ = nullptr;
    float lineHeight_ = 0, pieceX_ = 0;
    size_t begin_ = 0;
    // Behind the last character at which the row may end.
    size_t breakAt_ = 0;
    float breakX_ = 0;
};

}  // namespace

TextRows layOutRows(const std::vector<StyledText>& texts, float width, Wrap wrap) {
    RowSetter setter(width, wrap);
    for (const StyledText& text : texts) setter.add(text);
    return setter.finish();
}
