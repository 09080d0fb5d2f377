/*
 * Decodes, encodes and cuts UTF-8 texts. The counting and cutting functions step through a text
 * with next(), which reads ASCII itself and leaves longer sequences to the decoder here. The
 * decoder moves the position by at least one byte even on bad input, so their loops end. The cuts
 * return views into the caller's text, which must outlive them.
 */
#include "engine/base/utf8.h"

namespace engine::utf8 {

namespace {

struct Lead {
    size_t length;  // 0: no character begins like this
    char32_t bits, smallest;
};

Lead readLead(unsigned char byte) {
    if (byte < 0xC0) return {0, 0, 0};
    if (byte < 0xE0) return {2, byte & 0x1Fu, 0x80};
    if (byte < 0xF0) return {3, byte & 0x0Fu, 0x800};
    if (byte < 0xF8) return {4, byte & 0x07u, 0x10000};
    return {0, 0, 0};
}

bool isCharacter(char32_t code) { return code <= 0x10FFFF && (code < 0xD800 || code > 0xDFFF); }

}  // namespace

char32_t nextOfSeveralBytes(std::string_view text, size_t& at) {
    // Steps over one byte at once, so an early return below has used up just the bad byte; only a
    // valid character moves `at` further.
    const size_t start = at++;
    const Lead lead = readLead(static_cast<unsigned char>(text[start]));
    if (lead.length == 0 || text.size() - start < lead.length) return replacement;
    char32_t code = lead.bits;
    for (size_t i = 1; i < lead.length; ++i) {
        const auto byte = static_cast<unsigned char>(text[start + i]);
        if ((byte & 0xC0) != 0x80) return replacement;
        code = code << 6 | (byte & 0x3Fu);
    }
    // Refuses surrogates and forms longer than needed: the bytes C0 80 give code 0, below the 0x80
    // that two bytes start at.
    if (code < lead.smallest || !isCharacter(code)) return replacement;
    at = start + lead.length;
    return code;
}

size_t count(std::string_view text) {
    size_t characters = 0;
    for (size_t at = 0; at < text.size(); ++characters) next(text, at);
    return characters;
}

std::string_view first(std::string_view text, size_t characters) {
    size_t at = 0;
    while (at < text.size() && characters-- > 0) next(text, at);
    return text.substr(0, at);
}

bool isAttached(char32_t character) {
    constexpr char32_t firstVariant = 0xFE00, lastVariant = 0xFE0F, firstSkin = 0x1F3FB, lastSkin = 0x1F3FF;
    return character == joiner || (character >= firstVariant && character <= lastVariant) ||
           (character >= firstSkin && character <= lastSkin);
}

std::string_view withoutLast(std::string_view text) {
    size_t last = 0;
    bool joined = false;
    for (size_t at = 0; at < text.size();) {
        const size_t start = at;
        const char32_t character = next(text, at);
        // A cut may only fall before a character that is not attached and does not follow a
        // joiner: for "a", a thumb and its skin, `last` stays at byte 1.
        if (!joined && !isAttached(character)) last = start;
        joined = character == joiner;
    }
    return text.substr(0, last);
}

void append(std::string& text, char32_t code) {
    if (!isCharacter(code)) code = replacement;
    // Six bits per following byte. 0x20AC takes three bytes: 0xE0 | 2, 0x80 | 2 and 0x80 | 0x2C,
    // which is E2 82 AC.
    const auto tail = [&](int shift) { text += static_cast<char>(0x80 | (code >> shift & 0x3F)); };
    if (code < 0x80) {
        text += static_cast<char>(code);
    } else if (code < 0x800) {
        text += static_cast<char>(0xC0 | code >> 6);
        tail(0);
    } else if (code < 0x10000) {
        text += static_cast<char>(0xE0 | code >> 12);
        tail(6);
        tail(0);
    } else {
        text += static_cast<char>(0xF0 | code >> 18);
        tail(12);
        tail(6);
        tail(0);
    }
}

}  // namespace engine::utf8
