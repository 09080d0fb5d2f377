// "[08-11]" inside a text: one row that stands for several.
#pragma once

#include <string>

struct Range {
    size_t open = 0, length = 0;
    std::string first;
    int size = 0;  // 0: the text holds none
};

Range rangeIn(const std::string& text);

// The text with its range replaced by the number at `step`, as wide as the first one.
std::string atStep(std::string text, const Range& range, int step);
