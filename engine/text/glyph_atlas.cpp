/*
 * Rasterises each needed letter once and keeps its picture on shared texture pages, so later
 * requests cost one map look-up. find() draws a new letter, paint() adds the rim and put() gives
 * it a place, filling the pages row by row. Entries point into the pages without holding them, so
 * clear() drops both together and raises the generation, by which callers learn that their copies
 * are stale.
 */
#include "engine/text/glyph_atlas.h"

#include <cmath>

#include "engine/app/director.h"

namespace engine {

namespace {

constexpr int pageSide = 1024;
constexpr int gap = 1;  // keeps neighbours out when a picture is drawn between pixels
constexpr size_t pagesKept = 2;
constexpr size_t mostPages = 64;  // beyond, new letters stay unseen until the next purge
constexpr size_t mostExactSizes = 100;
constexpr float sizeStep = 8;

// Whole 64ths of a pixel, so that sizes compare as integers: 20.5 becomes 1312.
long fixed(float pixelSize) { return std::lround(pixelSize * 64); }

uint64_t keyOf(const Font& font, uint32_t glyph, float pixelSize, int shift) {
    const auto size = static_cast<uint64_t>(fixed(pixelSize));
    return size << 32 | uint64_t{glyph} << 8 | uint64_t{font.id()} << 4 | static_cast<uint64_t>(shift);
}

// White all over, with a transparent rim: filtering between pixels then never darkens an edge.
Image paint(const Font::Picture& glyph) {
    Image image;
    image.width = glyph.width + 2 * gap;
    image.height = glyph.height + 2 * gap;
    image.rgba.assign(static_cast<size_t>(image.width) * image.height * 4, 255);
    for (int y = 0; y < image.height; ++y) {
        for (int x = 0; x < image.width; ++x) {
            const int fromX = x - gap, fromY = y - gap;
            const bool inside = fromX >= 0 && fromY >= 0 && fromX < glyph.width && fromY < glyph.height;
            image.rgba[(static_cast<size_t>(y) * image.width + x) * 4 + 3] =
                inside ? glyph.coverage[static_cast<size_t>(fromY) * glyph.width + fromX] : 0;
        }
    }
    return image;
}

Texture* newPage() {
    Image blank;
    blank.width = blank.height = pageSide;
    blank.rgba.resize(static_cast<size_t>(pageSide) * pageSide * 4);
    return Texture::create(blank, TextureKind::alphaOnly);
}

}  // namespace

float GlyphAtlas::keptSize(float pixelSize) {
    if (sizes_.count(fixed(pixelSize))) return pixelSize;
    // Once 100 sizes are known, others go up to the next multiple of 8, so 50.3 gives 56. Sizes
    // already known stay exact.
    if (sizes_.size() >= mostExactSizes) return std::ceil(pixelSize / sizeStep) * sizeStep;
    sizes_.insert(fixed(pixelSize));
    return pixelSize;
}

const GlyphAtlas::Entry& GlyphAtlas::find(const Font& font, uint32_t glyph, float pixelSize, int shift) {
    // One look-up finds or adds. A new entry has no texture and keeps none if its picture is
    // empty, so a space is not rasterised again.
    const auto [found, isNew] = entries_.try_emplace(keyOf(font, glyph, pixelSize, shift));
    Entry& entry = found->second;
    if (!isNew || pages_.size() > mostPages) return entry;
    const Font::Picture picture = font.rasterise(glyph, pixelSize, static_cast<float>(shift) / shifts);
    if (picture.coverage.empty()) return entry;
    const Image image = paint(picture);
    const Place place = put(image);
    entry.texture = place.texture;
    entry.source = Rect(place.x, place.y, image.width, image.height);
    // `top` leads up from the pen, the offset to the lower edge with its rim: for top 8 and 10
    // rows the image is 12 high, and 8 + 1 - 12 puts that edge 3 pixels below the base line.
    entry.offset =
        Vec2{static_cast<float>(picture.left - gap), static_cast<float>(picture.top + gap - image.height)};
    return entry;
}

GlyphAtlas::Place GlyphAtlas::put(const Image& picture) {
    // The row must end first, so that the height test below sees the new one. At pen 1010, a
    // picture 20 wide would reach 1030 and moves on.
    if (penX_ + picture.width > pageSide) {
        penX_ = 0;
        penY_ += std::exchange(rowHeight_, 0);
    }
    if (pages_.empty() || penY_ + picture.height > pageSide) {
        pages_.push_back(newPage());
        penX_ = penY_ = rowHeight_ = 0;
    }
    const Place place{pages_.back(), penX_, penY_};
    // If the page is null, the entry gets no texture and the letter is left out.
    if (pages_.back()) pages_.back()->replace(place.x, place.y, picture);
    penX_ += picture.width;
    rowHeight_ = std::max(rowHeight_, picture.height);
    return place;
}

void GlyphAtlas::purge() {
    if (pages_.size() > pagesKept) clear();
}

void GlyphAtlas::clear() {
    entries_.clear();
    sizes_.clear();
    pages_.clear();
    penX_ = penY_ = rowHeight_ = 0;
    ++generation_;
}

GlyphAtlas& glyphAtlas() {
    // Never deleted, so its textures are not released while the program's statics are torn down.
    // The purge hook is registered once, on first use.
    static GlyphAtlas* const atlas = [] {
        director().onPurge([] { glyphAtlas().purge(); });
        return new GlyphAtlas;
    }();
    return *atlas;
}

}  // namespace engine
