/*
 * Reads numbers, truth values and geometry out of the stored text anew on each call, and looks up
 * list items and entries. Text that starts with no usable number reads as 0. Lookups return
 * references into the value, or to one shared empty value on a miss.
 */
#include "engine/base/value.h"

#include <array>
#include <charconv>
#include <limits>

namespace engine {
namespace {

// Empty itself, so a further lookup in it misses as well and returns it again; this is what lets
// chains run on.
const Value nothing;

// Unlike strtod, from_chars does not read "1.5" as 1 on a device set to a language with decimal commas.
double leadingNumber(const char* from, const char* end, const char** rest = nullptr) {
    while (from < end && (*from == ' ' || *from == '\t' || *from == '\n' || *from == '\r')) ++from;
    if (from < end && *from == '+') ++from;
    double value = 0;
    const auto result = std::from_chars(from, end, value);
    if (rest) *rest = result.ptr;
    // On overflow or without digits from_chars reports an error. It does accept "inf" and "nan",
    // which would break the clamp and cast in integer().
    return result.ec == std::errc() && std::isfinite(value) ? value : 0;
}

double leadingNumber(const std::string& text) {
    return leadingNumber(text.data(), text.data() + text.size());
}

template <size_t count>
std::array<float, count> numbersIn(const std::string& text) {
    std::array<float, count> numbers{};
    const char* at = text.data();
    const char* const end = at + text.size();
    size_t found = 0;
    while (at < end && found < count) {
        const char* rest = at;
        if (*at != '{' && *at != '}' && *at != ',' && *at != ' ') {
            numbers[found++] = static_cast<float>(leadingNumber(at, end, &rest));
        }
        // Moves on by at least one character, even where no number was read. "{3, -4}" gives 3 and
        // -4; braces, comma and blank are stepped over singly.
        at = std::max(rest, at + 1);
    }
    return numbers;
}

}  // namespace

int Value::integer() const {
    using Limits = std::numeric_limits<int>;
    // Clamped first, since casting a double outside the range of int is undefined: "3000000000"
    // gives 2147483647, "2.9" gives 2.
    return static_cast<int>(std::clamp<double>(leadingNumber(text_), Limits::min(), Limits::max()));
}

float Value::number() const { return static_cast<float>(leadingNumber(text_)); }

bool Value::truth() const { return text_ == "true" || leadingNumber(text_) != 0; }

Vec2 Value::point() const {
    const auto [x, y] = numbersIn<2>(text_);
    return {x, y};
}

Size Value::size() const {
    const auto [width, height] = numbersIn<2>(text_);
    return {width, height};
}

Rect Value::rect() const {
    const auto [x, y, width, height] = numbersIn<4>(text_);
    return {x, y, width, height};
}

const Value& Value::at(size_t index) const { return index < list_.size() ? list_[index] : nothing; }

const Value& Value::operator[](const std::string& key) const {
    const auto entry = entries_.find(key);
    return entry != entries_.end() ? entry->second : nothing;
}

}  // namespace engine
