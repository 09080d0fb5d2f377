/*
 * Cuts, fills and measures texts and turns lists from tables into numbers, without keeping any
 * state. Both list readers end in splitNumbers, which cuts at commas with strsplit and converts
 * piece by piece; readGroups first gets the inner texts of the braces from ToStrKenize. Pieces are
 * copied into strings, so results outlive the text they were cut from. Broken input raises no
 * error: it yields zeros, shorter results or the text itself.
 */
#include "Classes/util/text.h"

#include <algorithm>
#include <cstdlib>

#include "Classes/config/txt_config.h"

namespace {

constexpr int tenThousand = 10000;
constexpr int usualGatePort = 9909;

// Goes by the first byte alone. A stray continuation byte, 0x80 to 0xbf, counts as one byte, so a
// walk through broken text still moves on.
int characterLength(unsigned char first) {
    if (first < 0xc0 || first >= 0xfe) return 1;
    if (first < 0xe0) return 2;
    if (first < 0xf0) return 3;
    if (first < 0xf8) return 4;
    return first < 0xfc ? 5 : 6;
}

// The length of the place for a value at the start of the text: "%s", "%d", "%02d", "%.1f". Else 0.
size_t placeLength(std::string_view text) {
    if (text.empty() || text[0] != '%') return 0;
    // Skips flags, width and precision: in "%02d" the search stops at the d at 3, so the place is
    // 4 long. A blank after the "%" makes it no place.
    const size_t kind = text.find_first_not_of("0123456789.-+lh", 1);
    return kind != std::string_view::npos &&
                   std::string_view("sdiuf").find(text[kind]) != std::string_view::npos
               ? kind + 1
               : 0;
}

std::vector<int> splitNumbers(std::string_view list) {
    std::vector<std::string> pieces;
    strsplit(list, ",", pieces);
    std::vector<int> numbers;
    // atoi gives 0 where there is no number: "1,,3" becomes 1, 0, 3, and the inside of "{}" one 0.
    for (const std::string& piece : pieces) numbers.push_back(std::atoi(piece.c_str()));
    return numbers;
}

}  // namespace

int qx_utf8_strlen(const char* text, int maxBytes) {
    if (!text) return 0;
    int count = 0;
    for (int at = 0; text[at];) {
        const int length = characterLength(static_cast<unsigned char>(text[at]));
        // With maxBytes 5, a plain letter and two characters of three bytes count as 2: 4 bytes
        // are used, and the 1 left cannot hold the last.
        if (maxBytes >= 0 && length > maxBytes - at) break;
        // A character that the text's end cuts short still counts.
        for (int i = 0; i < length && text[at]; ++i) ++at;
        ++count;
    }
    return count;
}

std::string inOneLine(std::string text) {
    // Without the cast, bytes from 0x80 up are negative where char is signed, and UTF-8 characters
    // would turn into blanks.
    for (char& letter : text)
        if (static_cast<unsigned char>(letter) < ' ') letter = ' ';
    return text;
}

void StringReplace(std::string& text, std::string_view from, std::string_view to) {
    // An empty text is found at every place, so the loop would not end.
    if (from.empty()) return;
    for (size_t at = 0; (at = text.find(from, at)) != std::string::npos; at += to.size())
        text.replace(at, from.size(), to);
}

void strsplit(std::string_view text, std::string_view separator, std::vector<std::string>& pieces) {
    size_t start = 0;
    // An empty separator would never move start on; with it the whole text is one piece.
    for (size_t end; !separator.empty() && (end = text.find(separator, start)) != std::string_view::npos;
         start = end + separator.size())
        pieces.emplace_back(text.substr(start, end - start));
    pieces.emplace_back(text.substr(start));
}

int ToStrKenize(std::string_view text, std::string_view open, std::string_view close,
                std::vector<std::string>& pieces) {
    pieces.clear();
    for (size_t start = 0, end; start < text.size(); start = end + 1) {
        // Without a further closing character the piece runs to the text's end, so "{1,2}{3" gives
        // "1,2" and "3".
        end = std::min(text.find_first_of(close, start), text.size());
        const std::string_view piece = text.substr(start, end - start);
        const size_t opened = piece.find_first_of(open);
        if (opened != std::string_view::npos) pieces.emplace_back(piece.substr(opened + 1));
    }
    return static_cast<int>(pieces.size());
}

std::vector<std::vector<int>> readGroups(std::string_view lists, size_t atLeast) {
    std::vector<std::string> texts;
    ToStrKenize(lists, "{", "}", texts);
    std::vector<std::vector<int>> groups;
    for (const std::string& text : texts) {
        std::vector<int> numbers = splitNumbers(text);
        if (numbers.size() >= atLeast) groups.push_back(std::move(numbers));
    }
    return groups;
}

// Does not keep groups apart: the inside of "{1,2}{3}" is "1,2}{3", of which atoi reads 1 and 2.
std::vector<int> readNumbers(std::string_view list) {
    const size_t open = list.find('{');
    if (open == std::string_view::npos) return {};
    const size_t close = list.rfind('}');
    const bool closed = close != std::string_view::npos && close > open;
    return splitNumbers(list.substr(open + 1, closed ? close - open - 1 : std::string_view::npos));
}

std::string fillText(std::string_view text, const std::vector<std::string>& values) {
    std::string result;
    auto value = values.begin();
    for (size_t at = 0; at < text.size();) {
        const std::string_view rest = text.substr(at);
        const size_t place = placeLength(rest);
        if (rest.substr(0, 2) == "%%") {
            result += '%';
            at += 2;
        } else if (place && value != values.end()) {
            // The value goes in as it is; width and precision of the place are not applied, so
            // "%02d" with "7" gives "7".
            result += *value++;
            at += place;
        } else {
            result += text[at++];
        }
    }
    return result;
}

std::string twoDigits(int number) { return (number < 10 ? "0" : "") + std::to_string(number); }

std::string howManyWan(int amount) {
    // 20000 leaves no remainder and takes the short form, 12345 is written in full. 0 also goes to
    // howManyWanEx, which gives "0".
    return amount % tenThousand ? std::to_string(amount) : howManyWanEx(amount);
}

std::string howManyWanEx(int amount) {
    if (amount < tenThousand) return std::to_string(amount);
    return std::to_string(amount / tenThousand) + gameText("TXT_COIN_WAN");
}

std::string getGateConnInfo(const std::string& address, int& port) {
    std::vector<std::string> pieces;
    strsplit(address, "@", pieces);
    const int given = pieces.size() > 1 ? std::atoi(pieces[1].c_str()) : 0;
    // "host" and "host@x" both end up with 0 from above and get 9909.
    port = given ? given : usualGatePort;
    // There is a first piece even for an empty address, as strsplit appends at least one.
    return pieces[0];
}
