#pragma once
// Sets a text of several styles in rows no wider than a box.

#include <string>
#include <vector>

#include "Classes/UI/components/markup.h"

struct TextPiece {
    std::string text;
    const TextStyle* style;  // the caller's
    size_t row;
    float x, width;
};

struct TextRow {
    float top;  // from the top of the text, downwards
    float height;
};

struct TextRows {
    std::vector<TextPiece> pieces;
    std::vector<TextRow> rows;
    float height() const { return rows.empty() ? 0 : rows.back().top + rows.back().height; }
};

// Whole words stay together where they can; chat fills its rows letter by letter.
enum class Wrap { words, letters };

TextRows layOutRows(const std::vector<StyledText>& texts, float width, Wrap wrap);
