#pragma once
// Breaks a text into lines: at "\n", behind spaces, anywhere between Chinese characters, and within a word
// only when it is wider than a line.

#include <string_view>
#include <vector>

#include "engine/text/font.h"

namespace engine {

struct TextLine {
    size_t begin, end;  // characters
    float width;
};

struct BrokenText {
    std::vector<Font::Glyph> glyphs;  // one a character, advances in points
    std::vector<TextLine> lines;      // at least one
};

// `width` 0: only "\n" breaks.
BrokenText breakLines(std::string_view text, Font& font, float size, float width);

}  // namespace engine
