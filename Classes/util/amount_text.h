/*
 * Turns numbers into text for display by inserting characters into the output of std::to_string.
 */
#pragma once
// Amounts, as people read them.

#include <string>

// "50,000,000", but "5000".
inline std::string amountText(int amount) {
    constexpr int longest = 9999;
    std::string text = std::to_string(amount);
    if (amount <= longest && amount >= -longest) return text;
    const size_t first = amount < 0 ? 1 : 0;
    // Commas go in from the right, so earlier positions stay valid: "50000000" gets them at 5,
    // then 2. Counting from first keeps "-123456" from becoming "-,123,456".
    for (size_t at = text.size(); at > first + 3;) text.insert(at -= 3, 1, ',');
    return text;
}

// "12.5", of 125 tenths.
inline std::string tenthsText(int tenths) {
    return std::to_string(tenths / 10) + '.' + std::to_string(tenths % 10);
}
