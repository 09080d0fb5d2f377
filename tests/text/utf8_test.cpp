/*
 * Checks reading, counting, cutting and appending of UTF-8, mostly at the edges: bytes that form
 * no character, and signs built from several code points.
 */
#include "engine/base/utf8.h"

#include <gtest/gtest.h>

namespace utf8 = engine::utf8;

TEST(Utf8, ReadsCharactersAndKeepsInvalidBytesApart) {
    const struct {
        std::string text;
        std::u32string characters;
    } cases[] = {
        {"", U""},
        {"a\xC3\xA9张😀", U"aé张😀"},
        {"\xE5\xBC", U"\uFFFD\uFFFD"},            // cut short
        {"\xC0\xAF", U"\uFFFD\uFFFD"},            // longer than needed
        {"\xED\xA0\x80", U"\uFFFD\uFFFD\uFFFD"},  // half of a pair
        {"\xF4\x90\x80\x80", U"\uFFFD\uFFFD\uFFFD\uFFFD"},
        {"\xE5(a", U"\uFFFD(a"},
    };
    // An invalid byte is read alone and gives one U+FFFD, so four bytes beyond the last code point
    // give four. A valid character after a broken start, like the bracket, is kept.
    for (const auto& c : cases) {
        std::u32string read;
        for (size_t at = 0; at < c.text.size();) read += utf8::next(c.text, at);
        EXPECT_EQ(read, c.characters) << c.text;
        EXPECT_EQ(utf8::count(c.text), c.characters.size());
    }
}

TEST(Utf8, CutsAtCharacters) {
    EXPECT_EQ(utf8::first("a张b", 2), "a张");
    EXPECT_EQ(utf8::first("a张b", 9), "a张b");
    EXPECT_EQ(utf8::withoutLast("a张"), "a");
    EXPECT_EQ(utf8::withoutLast("a\xE5\xBC"), "a\xE5");
    EXPECT_EQ(utf8::withoutLast(""), "");
    // Skin tones, variation selectors and joined families are several code points each, yet go in
    // one step.
    for (const char* sign : {"😀", "👍🏽", "❤️", "👨‍👩‍👧"})
        EXPECT_EQ(utf8::withoutLast(std::string("好") + sign), "好") << sign;
}

TEST(Utf8, AppendsWhatItReads) {
    std::string text;
    // Half of a surrogate pair has no encoding and is written as U+FFFD.
    for (const char32_t c : {U'a', U'é', U'张', U'😀', char32_t(0xD800)}) utf8::append(text, c);
    EXPECT_EQ(text, "aé张😀\uFFFD");
}
