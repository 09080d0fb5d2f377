/*
 * Turns a text into placed glyphs, and those into textured pieces, in two stages. A change of text
 * or style runs layOut(), which works in points and touches no texture, so the content size is
 * right at once. draw() calls findPictures() only when the layout, the screen's scale or the atlas
 * generation has changed, and then draws the kept pieces.
 */
#include "engine/text/label.h"

#include "engine/app/director.h"
#include "engine/base/utf8.h"
#include "engine/text/glyph_atlas.h"
#include "engine/text/lines.h"

namespace engine {

namespace {

// Beyond this the pictures are stretched: they would crowd out everything else.
constexpr float largestPixelSize = 200;

// How much of the spare room comes before the text.
float share(Align align) { return align == Align::left ? 0 : align == Align::centre ? 0.5f : 1; }
float share(VerticalAlign align) {
    return align == VerticalAlign::top ? 0 : align == VerticalAlign::centre ? 0.5f : 1;
}

// Moves an unturned, unscaled text onto whole pixels, where its pictures are sharp.
Affine onPixels(Affine world) {
    if (world.a != 1 || world.b != 0 || world.c != 0 || world.d != 1) return world;
    const View& view = director().view();
    // Rounds in screen pixels, counted from the viewport's edge, and goes back to points: with
    // scale 2 and edge 0, 10.3 becomes 20.6, then 21, then 10.5.
    const auto snap = [&](float at, float edge) {
        return (std::round(edge + at * view.scale()) - edge) / view.scale();
    };
    world.tx = snap(world.tx, view.viewport().left());
    world.ty = snap(world.ty, view.viewport().bottom());
    return world;
}

}  // namespace

Label* Label::create(const std::string& text, float size) {
    Style style;
    style.size = size;
    return create(text, style);
}

Label* Label::create(const std::string& text, const Style& style) { return make<Label>(text, style); }

bool Label::init(const std::string& text, const Style& style) {
    setAnchor({0.5f, 0.5f});
    // Stored directly, so that setStyle() lays out just once and no override of the virtual
    // setText() runs during init.
    text_ = text;
    setStyle(style);
    return true;
}

void Label::setText(const std::string& text) {
    if (text == text_) return;
    text_ = text;
    layOut();
}

void Label::setStyle(const Style& style) {
    style_ = style;
    layOut();
}

void Label::setFontSize(float size) {
    style_.size = size;
    layOut();
}

void Label::setBox(Size box) {
    style_.box = box;
    layOut();
}

void Label::setAlign(Align align, VerticalAlign vertical) {
    style_.align = align;
    style_.vertical = vertical;
    layOut();
}

void Label::layOut() {
    tally_.set(text_.size());
    glyphs_.clear();
    // Differs from any real screen scale, so the next draw looks the pictures up again.
    piecesScale_ = 0;
    Font& font = Font::named(style_.font);
    const BrokenText broken = breakLines(text_, font, style_.size, style_.box.width);

    float widest = 0;
    for (const TextLine& line : broken.lines) widest = std::max(widest, line.width);
    const float lineHeight = font.lineHeight(style_.size);
    const float textHeight = lineHeight * static_cast<float>(broken.lines.size());
    const Size size{style_.box.width > 0 ? style_.box.width : widest,
                    style_.box.height > 0 ? style_.box.height : textHeight};
    setContentSize(size);

    // y grows upwards, so the first base line lies below the top by a share of the spare room and
    // the ascent. A box 100 high with 40 of text, centred, and ascent 15 gives 100 - 30 - 15 = 55.
    // Text higher than its box makes the spare room negative and sticks out.
    Vec2 pen{0, size.height - (size.height - textHeight) * share(style_.vertical) - font.ascent(style_.size)};
    for (const TextLine& line : broken.lines) {
        pen.x = (size.width - line.width) * share(style_.align);
        if (&line == &broken.lines.front()) begin_ = pen;
        for (size_t i = line.begin; i < line.end; ++i) {
            if (broken.glyphs[i].advance > 0) glyphs_.push_back({broken.glyphs[i].index, pen});
            pen.x += broken.glyphs[i].advance;
        }
        // Overwritten line by line, so the last line's end remains.
        end_ = pen;
        pen.y -= lineHeight;
    }
}

void Label::findPictures(float pixelsPerPoint) {
    const Font& font = Font::named(style_.font);
    GlyphAtlas& atlas = glyphAtlas();
    pieces_.clear();
    piecesScale_ = pixelsPerPoint;
    piecesGeneration_ = atlas.generation();
    const float pixelSize = atlas.keptSize(std::min(style_.size * pixelsPerPoint, largestPixelSize));
    // Picture pixels per point, which may differ from the screen's scale: 150 points at scale 2
    // would need 300 pixels but get at most 200. Dividing by 200 / 150 below still gives the right
    // size in points.
    const float scale = pixelSize / style_.size;
    for (const PlacedGlyph& placed : glyphs_) {
        // Counts quarter pixels: 10.3 becomes 41 steps, which is pixel 10 and shift 1. The mask
        // keeps the shift between 0 and 3 left of zero too: step -1 is shift 3 in pixel -1.
        const int steps = static_cast<int>(std::lround(placed.pen.x * scale * GlyphAtlas::shifts));
        const int shift = steps & (GlyphAtlas::shifts - 1);
        const GlyphAtlas::Entry& entry = atlas.find(font, placed.glyph, pixelSize, shift);
        if (!entry.texture) continue;
        const Vec2 pen{static_cast<float>((steps - shift) / GlyphAtlas::shifts),
                       std::round(placed.pen.y * scale)};
        const Size& size = entry.source.size;
        pieces_.push_back(
            {entry.texture,
             Rect((pen + entry.offset) * (1 / scale), {size.width / scale, size.height / scale}),
             entry.source});
    }
}

void Label::draw(Renderer& renderer, const Affine& world) {
    if (glyphs_.empty()) return;
    const float scale = director().view().scale();
    // Has to come before drawing: once the atlas is cleared, the old pieces point to textures it
    // no longer holds.
    if (piecesScale_ != scale || piecesGeneration_ != glyphAtlas().generation()) findPictures(scale);
    drawPieces(renderer, pieces_, onPixels(world), textColour(), material(nullptr));
}

Size measureText(const std::string& text, const std::string& fontName, float size) {
    Font& font = Font::named(fontName);
    float width = 0;
    // Advances are for size 1, hence the factor. A "\n" starts no new line here; its glyph's
    // advance is added like any other.
    for (size_t at = 0; at < text.size();) width += font.glyph(utf8::next(text, at)).advance * size;
    return {width, font.lineHeight(size)};
}

}  // namespace engine
