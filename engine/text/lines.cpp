#include "engine/text/lines.h"

#include "engine/base/utf8.h"

namespace engine {

namespace {

// Forgives rounding when a box was made as wide as its text was measured.
constexpr float tolerance = 0.02f;

bool breaksAnywhere(char32_t character) { return character >= 0x2E80; }

// Takes one character after the other and remembers the last place where the line may end.
class LineBreaker {
  public:
    LineBreaker(BrokenText& text, float width) : text_(text), room_(width > 0 ? width + tolerance : 0) {}

    void take(char32_t character) {
        const size_t at = text_.glyphs.size() - 1;
        const float advance = text_.glyphs[at].advance;
        if (character == '\n') {
            endLine({at, at + 1, width_, width_});
        } else if (character == ' ') {
            // A run of spaces hangs over the edge and begins no line.
            if (previous_ != ' ' || last_.next <= begin_) last_ = {at, at + 1, width_, width_};
            width_ += advance;
            last_.next = at + 1;
            last_.widthToNext = width_;
        } else {
            if (previous_ != ' ' && (breaksAnywhere(character) || breaksAnywhere(previous_)))
                last_ = {at, at, width_, width_};
            makeRoom(at, advance);
            width_ += advance;
        }
        previous_ = character;
    }
    void finish() { endLine({text_.glyphs.size(), text_.glyphs.size(), width_, width_}); }

  private:
    struct Break {
        size_t end, next;  // the line's end, and where the following one begins
        float widthToEnd, widthToNext;
    };
    void makeRoom(size_t at, float advance) {
        while (room_ > 0 && width_ + advance > room_ && at > begin_) {
            endLine(last_.next > begin_ ? last_ : Break{at, at, width_, width_});
        }
    }
    void endLine(Break at) {
        text_.lines.push_back({begin_, at.end, at.widthToEnd});
        begin_ = at.next;
        width_ -= at.widthToNext;
    }

    BrokenText& text_;
    const float room_;
    size_t begin_ = 0;
    float width_ = 0;
    Break last_{0, 0, 0, 0};
    char32_t previous_ = 0;
};

}  // namespace

BrokenText breakLines(std::string_view text, Font& font, float size, float width) {
    BrokenText result;
    result.glyphs.reserve(text.size());
    LineBreaker breaker(result, width);
    for (size_t at = 0; at < text.size();) {
        const char32_t character = utf8::next(text, at);
        const Font::Glyph& glyph = font.glyph(character);
        result.glyphs.push_back({glyph.index, glyph.advance * size});
        breaker.take(character);
    }
    breaker.finish();
    return result;
}

}  // namespace engine
