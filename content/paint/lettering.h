// The outlines of letters, straight from the font file: the same on every machine.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "content/paint/art.h"

namespace paint {

struct TextBox {
    double left = 0;  // from the pen to the first ink
    double width = 0;
    double advance = 0;
};

TextBox measure(const std::string& text, double size);

// The pen starts at x on the base line y.
Path letterPath(const std::string& text, double x, double y, double size);

struct Character {
    uint32_t code;
    std::string text;
};

std::vector<Character> charactersOf(const std::string& utf8);

}  // namespace paint
