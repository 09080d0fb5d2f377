/*
 * Finds the first well-formed number range in a text and puts single numbers in its place, with
 * steps counted from 0.
 */
#include "content/tool/range.h"

Range rangeIn(const std::string& text) {
    for (size_t open = text.find('['); open != std::string::npos; open = text.find('[', open + 1)) {
        char first[10] = "";
        int last = 0, length = 0;
        // %n isn't counted in the result and is reached only after the closing bracket, so a
        // positive length proves that the bracket is there. "[08-11]" gives length 7 and size 11 -
        // 8 + 1 = 4.
        if (std::sscanf(text.c_str() + open, "[%9[0-9]-%9d]%n", first, &last, &length) == 2 && length > 0)
            return {open, static_cast<size_t>(length), first, last - std::stoi(first) + 1};
    }
    return {};
}

std::string atStep(std::string text, const Range& range, int step) {
    std::string number = std::to_string(std::stoi(range.first) + step);
    // From "08", step 1 gives "09" and step 3 gives "11"; longer numbers are not cut.
    if (number.size() < range.first.size()) number.insert(0, range.first.size() - number.size(), '0');
    return text.replace(range.open, range.length, number);
}
