/*
 * Opens a serif and a sans-serif font through FreeType, measures their characters and draws their
 * glyphs as coverage bytes. Font::named creates each font on first request, and its constructor
 * takes the first file that opens. loadPage looks up 256 characters at once and stores glyph
 * numbers with widths; rasterise takes such a number and finds the face again by the mark in it.
 */
#include "engine/text/font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_OUTLINE_H

#include <cmath>
#include <string>

#include "engine/base/log.h"
#include "engine/base/utf8.h"

namespace engine {

namespace {

// Screens are laid out for lines this high; the fonts' own, made for all the world's scripts, are looser.
constexpr float ascentPerSize = 0.94f, descentPerSize = 0.26f;

constexpr const char* fontDirectories[] = {"/usr/share/fonts/opentype/noto/",
                                           "/usr/share/fonts/truetype/dejavu/"};

// Has the signs, such as emoji, that the others lack.
constexpr char symbolFont[] = "/usr/share/fonts/truetype/ancient-scripts/Symbola_hint.ttf";
// OpenType glyph numbers have 16 bits, so this bit is free. It must be taken off again before
// FreeType sees the number.
constexpr uint32_t ofSymbols = 1u << 23;  // marks its glyphs

// Its face in the collections, which hold one for each region.
constexpr int simplifiedChinese = 2;

FT_Library library() {
    static const FT_Library instance = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made) != 0) log("Font library does not start");
        return made;
    }();
    return instance;
}

FT_Face symbols() {
    static const FT_Face face = [] {
        FT_Face opened = nullptr;
        return FT_New_Face(library(), symbolFont, 0, &opened) == 0 ? opened : nullptr;
    }();
    return face;
}

}  // namespace

// Files in order of preference, with the number of the face inside.
struct Font::Source {
    struct File {
        const char* name;
        int face;
    };
    uint8_t id;
    const char* what;
    File files[4];
};

Font& Font::named(std::string_view name) {
    static const Source serif{0,
                              "serif",
                              {{"NotoSerifCJK-Bold.ttc", simplifiedChinese},
                               {"NotoSerifCJK-Regular.ttc", simplifiedChinese},
                               {"NotoSansCJK-Regular.ttc", simplifiedChinese},
                               {"DejaVuSerif.ttf", 0}}};
    static const Source sans{1,
                             "sans-serif",
                             {{"NotoSansCJK-Regular.ttc", simplifiedChinese},
                              {"NotoSansCJK-Bold.ttc", simplifiedChinese},
                              {"NotoSerifCJK-Regular.ttc", simplifiedChinese},
                              {"DejaVuSans.ttf", 0}}};
    // Never closed: labels may outlive every other static.
    static Font* const serifFont = new Font(serif);
    // Names other than "serif" get the sans-serif font.
    if (name == "serif") return *serifFont;
    static Font* const sansFont = new Font(sans);
    return *sansFont;
}

Font::Font(const Source& source) : id_(source.id) {
    if (!library()) return;
    for (const Source::File& file : source.files) {
        // Directories are the inner loop, so a preferred file in the second one wins over a lesser
        // file in the first.
        for (const char* directory : fontDirectories) {
            if (FT_New_Face(library(), (std::string(directory) + file.name).c_str(), file.face, &face_) == 0)
                return;
        }
    }
    // Null is what the other methods test for: lines get height 0 and no glyphs are looked up.
    face_ = nullptr;
    logf("No file for the %s font: its texts stay empty", source.what);
}

Font::Page& Font::loadPage(size_t page) {
    pages_[page] = std::make_unique<Page>();
    for (size_t i = 0; face_ && i < 256; ++i) {
        // Page 78 with i = 45 is character 20013, U+4E2D.
        const auto character = static_cast<char32_t>(page * 256 + i);
        if (character < ' ' || utf8::isAttached(character)) continue;
        FT_Face face = face_;
        FT_UInt index = FT_Get_Char_Index(face, character);
        // The symbol font is asked just for what this face lacks, which FreeType reports as index
        // 0. If both lack it, 0 stays and draws the face's sign for missing glyphs.
        const FT_UInt symbol = index || !symbols() ? 0 : FT_Get_Char_Index(symbols(), character);
        if (symbol) {
            face = symbols();
            index = symbol;
        }
        FT_Fixed advance = 0;
        // Unscaled, the advance comes in the font's own units. Divided by the units of the same
        // face it fits any size: 500 of 1000 is 0.5, or 10 pixels at size 20.
        FT_Get_Advance(face, index, FT_LOAD_NO_SCALE, &advance);
        (*pages_[page])[i] = {symbol ? index | ofSymbols : index,
                              static_cast<float>(advance) / static_cast<float>(face->units_per_EM)};
    }
    return *pages_[page];
}

float Font::lineHeight(float size) const {
    // Size 24 gives 28.8, rounded up to 29; its ascent of 22.56 rounds to 23.
    return face_ ? std::ceil(size * (ascentPerSize + descentPerSize)) : 0;
}

float Font::ascent(float size) const { return std::round(size * ascentPerSize); }

Font::Picture Font::rasterise(uint32_t glyph, float pixelSize, float shift) const {
    Picture picture;
    const auto fixed = [](float pixels) { return static_cast<FT_F26Dot6>(std::lround(pixels * 64)); };
    FT_Face face = glyph & ofSymbols ? symbols() : face_;
    // At 72 dots per inch a point is a pixel, so the size can be given in pixels, as 64ths: 1.5
    // becomes 96. It is set at each call because the face keeps the last one.
    if (!face || FT_Set_Char_Size(face, 0, fixed(pixelSize), 72, 72) != 0) return picture;
    // Without embedded bitmaps there is an outline, which the shift below moves by parts of a
    // pixel before it is drawn.
    if (FT_Load_Glyph(face, glyph & ~ofSymbols, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) != 0)
        return picture;
    FT_GlyphSlot slot = face->glyph;
    FT_Outline_Translate(&slot->outline, fixed(shift), 0);
    if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL) != 0) return picture;

    const FT_Bitmap& bitmap = slot->bitmap;
    picture = {static_cast<int>(bitmap.width),
               static_cast<int>(bitmap.rows),
               slot->bitmap_left,
               slot->bitmap_top,
               {}};
    // Rows in FreeType's buffer can be padded, so they are copied singly and end up without gaps.
    // The copy is needed because the next glyph loaded overwrites the slot.
    for (unsigned row = 0; row < bitmap.rows; ++row) {
        const uint8_t* bytes = bitmap.buffer + static_cast<ptrdiff_t>(row) * bitmap.pitch;
        picture.coverage.insert(picture.coverage.end(), bytes, bytes + bitmap.width);
    }
    return picture;
}

}  // namespace engine
