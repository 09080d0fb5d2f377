#include "content/paint/font.h"

#include <algorithm>
#include <cmath>
#include <set>
#include <sstream>

namespace paint {
namespace {

struct Letter {
    uint32_t code;
    std::string text;
    int x, y, width, advance;
};

// Splits UTF-8 into characters, each with its number.
std::vector<Letter> lettersOf(const std::string& text) {
    std::vector<Letter> letters;
    std::set<uint32_t> seen;
    for (size_t i = 0; i < text.size();) {
        const auto lead = static_cast<unsigned char>(text[i]);
        const size_t length = lead < 0x80 ? 1 : lead < 0xe0 ? 2 : lead < 0xf0 ? 3 : 4;
        uint32_t code = length == 1 ? lead : lead & (0x7f >> length);
        for (size_t k = 1; k < length && i + k < text.size(); ++k) code = code << 6 | (text[i + k] & 0x3f);
        if (seen.insert(code).second) letters.push_back({code, text.substr(i, length), 0, 0, 0, 0});
        i += length;
    }
    return letters;
}

std::string commonLetters() {
    std::string letters;
    for (char c = ' '; c <= '~'; ++c) letters += c;
    return letters;
}

}  // namespace

std::vector<File> makeFont(const std::string& path, int size, const Words& words, const Art& art) {
    constexpr int kWidth = 512;
    const double line = std::max(1.0, size * 0.07);
    const int room = static_cast<int>(std::ceil(line)) + 1;
    const int cell = static_cast<int>(size * 1.3) + 2 * room;
    std::vector<Letter> letters = lettersOf(commonLetters() + words.text());
    int x = 0, y = 0;
    for (Letter& letter : letters) {
        const cairo_text_extents_t box = measure(letter.text, size);
        letter.width = static_cast<int>(std::ceil(box.width)) + 2 * room;
        letter.advance = static_cast<int>(std::lround(box.x_advance + line * 0.5));
        if (x + letter.width > kWidth) x = 0, y += cell;
        letter.x = x;
        letter.y = y;
        x += letter.width + 1;
    }
    Canvas canvas(kWidth, y + cell);
    Brush brush(canvas, art);
    const std::string name = path.substr(path.rfind('/') + 1);
    const std::string picture = name.substr(0, name.rfind('.')) + ".png";
    std::ostringstream out;
    out << "info face=\"" << name << "\" size=" << size
        << " bold=1 italic=0 charset=\"\" unicode=1 stretchH=100 "
        << "smooth=1 aa=1 padding=0,0,0,0 spacing=1,1\n"
        << "common lineHeight=" << cell << " base=" << static_cast<int>(cell / 2.0 + size * 0.36)
        << " scaleW=" << kWidth << " scaleH=" << y + cell << " pages=1 packed=0\n"
        << "page id=0 file=\"" << picture << "\"\nchars count=" << letters.size() << "\n";
    for (const Letter& letter : letters) {
        if (letter.code != ' ')
            brush.write(letter.text, letter.x + letter.width / 2.0, letter.y + cell / 2.0, size,
                        materialOf(words, "gold"), line);
        const int offset = static_cast<int>(std::lround(measure(letter.text, size).x_bearing)) - room;
        out << "char id=" << letter.code << " x=" << letter.x << " y=" << letter.y
            << " width=" << letter.width << " height=" << cell << " xoffset=" << offset
            << " yoffset=0 xadvance=" << letter.advance << " page=0 chnl=0\n";
    }
    return {{path, out.str()}, {path.substr(0, path.size() - name.size()) + picture, canvas.png()}};
}

}  // namespace paint
