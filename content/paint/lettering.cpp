#include "content/paint/lettering.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_BBOX_H
#include FT_OUTLINE_H

#include <algorithm>
#include <stdexcept>

namespace paint {
namespace {

constexpr char kFont[] = "/usr/share/fonts/opentype/noto/NotoSerifCJK-Bold.ttc";
constexpr int kSimplifiedChinese = 2;  // the file holds a face for each region

class Face {
  public:
    Face() {
        if (FT_Init_FreeType(&library_) != 0 || FT_New_Face(library_, kFont, kSimplifiedChinese, &face_) != 0)
            throw std::runtime_error(std::string("no font ") + kFont);
    }
    ~Face() { FT_Done_FreeType(library_); }
    Face(const Face&) = delete;
    Face& operator=(const Face&) = delete;

    FT_GlyphSlot load(uint32_t character) {
        if (FT_Load_Char(face_, character, FT_LOAD_NO_SCALE) != 0)
            throw std::runtime_error("a letter is broken");
        return face_->glyph;
    }
    double unit(double size) const { return size / face_->units_per_EM; }

  private:
    FT_Library library_ = nullptr;
    FT_Face face_ = nullptr;
};

// One for each thread: faces can't be shared.
Face& face() {
    thread_local Face instance;
    return instance;
}

struct Tracer {
    Path path;
    double x, y, unit;
    double lastX = 0, lastY = 0;

    void add(char kind, std::initializer_list<const FT_Vector*> points) {
        Step step{kind, {}};
        double* value = step.v;
        for (const FT_Vector* point : points) {
            *value++ = lastX = x + point->x * unit;
            *value++ = lastY = y - point->y * unit;
        }
        path.push_back(step);
    }
};

int moveTo(const FT_Vector* to, void* tracer) {
    static_cast<Tracer*>(tracer)->add('M', {to});
    return 0;
}

int lineTo(const FT_Vector* to, void* tracer) {
    static_cast<Tracer*>(tracer)->add('L', {to});
    return 0;
}

int bendTo(const FT_Vector* control, const FT_Vector* to, void* user) {
    auto& tracer = *static_cast<Tracer*>(user);
    const double startX = tracer.lastX, startY = tracer.lastY;
    tracer.add('C', {control, control, to});
    double* v = tracer.path.back().v;
    v[0] = startX + (v[0] - startX) * 2 / 3;
    v[1] = startY + (v[1] - startY) * 2 / 3;
    v[2] = v[4] + (v[2] - v[4]) * 2 / 3;
    v[3] = v[5] + (v[3] - v[5]) * 2 / 3;
    return 0;
}

int curveTo(const FT_Vector* first, const FT_Vector* second, const FT_Vector* to, void* tracer) {
    static_cast<Tracer*>(tracer)->add('C', {first, second, to});
    return 0;
}

constexpr FT_Outline_Funcs kTrace{moveTo, lineTo, bendTo, curveTo, 0, 0};

}  // namespace

TextBox measure(const std::string& text, double size) {
    double pen = 0, left = 1e9, right = 0;
    for (const Character& character : charactersOf(text)) {
        FT_GlyphSlot glyph = face().load(character.code);
        FT_BBox box{};
        FT_Outline_Get_BBox(&glyph->outline, &box);
        if (box.xMax > box.xMin) {
            left = std::min(left, pen + box.xMin);
            right = std::max(right, pen + box.xMax);
        }
        pen += glyph->metrics.horiAdvance;
    }
    const double unit = face().unit(size);
    if (right <= left) return {0, 0, pen * unit};
    return {left * unit, (right - left) * unit, pen * unit};
}

Path letterPath(const std::string& text, double x, double y, double size) {
    const double unit = face().unit(size);
    Tracer tracer{{}, x, y, unit};
    for (const Character& character : charactersOf(text)) {
        FT_GlyphSlot glyph = face().load(character.code);
        FT_Outline_Decompose(&glyph->outline, &kTrace, &tracer);
        tracer.x += glyph->metrics.horiAdvance * unit;
    }
    return tracer.path;
}

std::vector<Character> charactersOf(const std::string& utf8) {
    std::vector<Character> characters;
    for (size_t i = 0; i < utf8.size();) {
        const auto lead = static_cast<unsigned char>(utf8[i]);
        const size_t length = lead < 0x80 ? 1 : lead < 0xe0 ? 2 : lead < 0xf0 ? 3 : 4;
        uint32_t code = length == 1 ? lead : lead & (0x7fu >> length);
        for (size_t k = 1; k < length && i + k < utf8.size(); ++k) code = code << 6 | (utf8[i + k] & 0x3fu);
        characters.push_back({code, utf8.substr(i, length)});
        i += length;
    }
    return characters;
}

}  // namespace paint
