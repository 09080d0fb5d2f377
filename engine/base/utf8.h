#pragma once
// Walking through UTF-8 texts by character. A byte that belongs to no valid character counts as one
// character of its own, so every function ends and nothing is ever lost.

#include <cstddef>
#include <string>
#include <string_view>

namespace engine::utf8 {

inline constexpr char32_t replacement = 0xFFFD, joiner = 0x200D;

char32_t nextOfSeveralBytes(std::string_view text, size_t& at);

// The character at `at`, which moves behind it; `replacement` for an invalid byte. `at` must be inside.
inline char32_t next(std::string_view text, size_t& at) {
    const auto byte = static_cast<unsigned char>(text[at]);
    return byte < 0x80 ? (++at, char32_t{byte}) : nextOfSeveralBytes(text, at);
}
size_t count(std::string_view text);
// The first `characters` of the text.
std::string_view first(std::string_view text, size_t characters);
// Only changes the sign before it, like the skin of an emoji, or joins two: nothing to see by itself.
bool isAttached(char32_t character);
// The text without its last character and what is attached to it.
std::string_view withoutLast(std::string_view text);
void append(std::string& text, char32_t character);

}  // namespace engine::utf8
