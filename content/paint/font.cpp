/*
 * Makes a bitmap font in the text form of BMFont, with one picture for all letters. The letters
 * are gathered once each, measured, and arranged in rows of equal height; that gives the picture
 * its height and each letter its place. Painting and description both read these places, so
 * arranging must come before either.
 */
#include "content/paint/font.h"

#include <algorithm>
#include <cmath>
#include <set>
#include <sstream>

#include "content/paint/lettering.h"

namespace paint {
namespace {

constexpr int kWidth = 512;

// lettersOf() fills the first two; the place and width stay 0 until arrangeLetters().
struct Letter {
    Character character;
    TextBox box;
    int x = 0, y = 0, width = 0;
};

std::vector<Letter> lettersOf(const std::string& text, int size) {
    std::vector<Letter> letters;
    std::set<uint32_t> seen;
    // A character that comes again is skipped, so each code gets one entry, in order of first
    // appearance.
    for (const Character& character : charactersOf(text))
        if (seen.insert(character.code).second) letters.push_back({character, measure(character.text, size)});
    return letters;
}

std::string commonLetters() {
    std::string letters;
    for (char c = ' '; c <= '~'; ++c) letters += c;
    return letters;
}

// Fills rows from left to right; gives the height of them all.
int arrangeLetters(std::vector<Letter>& letters, int room, int cell) {
    int x = 0, y = 0;
    for (Letter& letter : letters) {
        letter.width = static_cast<int>(std::ceil(letter.box.width)) + 2 * room;
        // A letter that would cross the right side starts the next row.
        if (x + letter.width > kWidth) x = 0, y += cell;
        letter.x = x;
        letter.y = y;
        // One clear column keeps neighbours apart, matching the spacing written in the
        // description.
        x += letter.width + 1;
    }
    // y is the top of the last row, so its height is still to be added.
    return y + cell;
}

std::string describe(const std::vector<Letter>& letters, const std::string& picture, int size, int room,
                     int cell, int height) {
    std::ostringstream out;
    // The base is the baseline's distance from the top of the cell: size 24 with cell 37 gives
    // 18.5 + 8.64, cut to 27.
    out << "info face=\"serif\" size=" << size << " bold=1 italic=0 charset=\"\" unicode=1 stretchH=100 "
        << "smooth=1 aa=1 padding=0,0,0,0 spacing=1,1\n"
        << "common lineHeight=" << cell << " base=" << static_cast<int>(cell / 2.0 + size * 0.36)
        << " scaleW=" << kWidth << " scaleH=" << height << " pages=1 packed=0\n"
        << "page id=0 file=\"" << picture << "\"\nchars count=" << letters.size() << "\n";
    // The offset takes back the room left of the letter, so that room does not shift the text.
    // Each picture is a full cell high, hence yoffset 0.
    for (const Letter& letter : letters)
        out << "char id=" << letter.character.code << " x=" << letter.x << " y=" << letter.y
            << " width=" << letter.width << " height=" << cell
            << " xoffset=" << std::lround(letter.box.left) - room
            << " yoffset=0 xadvance=" << std::lround(letter.box.advance + size * 0.03) << " page=0 chnl=0\n";
    return out.str();
}

}  // namespace

std::vector<File> makeFont(const std::string& path, int size, const Words& words, const Art& art) {
    const double line = std::max(1.0, size * 0.07);
    // Leaves space for the outline on every side. Size 24 has a line of 1.68, so room 3 and cell
    // 31 + 6 = 37.
    const int room = static_cast<int>(std::ceil(line)) + 1;
    const int cell = static_cast<int>(size * 1.3) + 2 * room;
    std::vector<Letter> letters = lettersOf(commonLetters() + words.text(), size);
    Canvas canvas(kWidth, arrangeLetters(letters, room, cell));
    Brush brush(canvas, art);
    for (const Letter& letter : letters)
        brush.write(letter.character.text, letter.x + letter.width / 2.0, letter.y + cell / 2.0, size,
                    materialOf(words, "gold"), line);
    const std::string picture = path.substr(0, path.rfind('.')) + ".png";
    // The description names the picture without its folder, as both share one. Without a slash,
    // npos + 1 is 0 and the whole name stays.
    const std::string name = picture.substr(picture.rfind('/') + 1);
    return {{path, describe(letters, name, size, room, cell, canvas.height())}, {picture, canvas.png()}};
}

}  // namespace paint
