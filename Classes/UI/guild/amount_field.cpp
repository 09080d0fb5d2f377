/*
 * Narrows a text field to digits and calls its owner back whenever the text is redrawn.
 */
#include "Classes/UI/guild/amount_field.h"

#include <algorithm>
#include <cstdlib>

AmountField* AmountField::create(engine::Size size, size_t digits, std::function<void()> changed) {
    constexpr float letters = 21;
    auto* field = engine::make<AmountField>(" ", size, letters);
    field->setMaxLength(digits);
    field->changed_ = std::move(changed);
    return field;
}

// A mixed text such as "12a" is dropped whole, not trimmed to 12. Both line ends go on as "\n".
void AmountField::insertText(const std::string& added) {
    const bool isNumber =
        std::all_of(added.begin(), added.end(), [](char c) { return c >= '0' && c <= '9'; });
    if (isNumber || added == "\n" || added == "\r") QXCursorTextFieldTTF::insertText(isNumber ? added : "\n");
}

int AmountField::value() const { return std::atoi(text().c_str()); }

// The callback is set after the field is made, so it may still be empty here.
void AmountField::refresh() {
    QXCursorTextFieldTTF::refresh();
    if (changed_) changed_();
}
