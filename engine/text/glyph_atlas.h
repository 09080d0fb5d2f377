#pragma once
// The pictures of all characters on screen, of every font and size, on a few shared textures: labels that
// follow each other are drawn in one call.

#include <unordered_map>
#include <unordered_set>

#include "engine/text/font.h"
#include "engine/text/pieces.h"

namespace engine {

class GlyphAtlas {
  public:
    // Positions within a pixel that are told apart, so that letters stand evenly.
    static constexpr int shifts = 4;

    struct Entry {
        const Texture* texture = nullptr;  // null: nothing to see, as for a space
        Rect source;
        Vec2 offset;  // pixels from the pen to the lower left corner
    };
    // The size to ask for. Exact for as many as a game uses; whoever shows thousands gets the nearest step.
    float keptSize(float pixelSize);
    const Entry& find(const Font& font, uint32_t glyph, float pixelSize, int shift);

    // Gives room back when much has piled up. Labels notice by the generation and look their glyphs up again.
    void purge();
    // For the end of the graphics context.
    void clear();
    int generation() const { return generation_; }

  private:
    struct Place {
        const Texture* texture;
        int x, y;
    };
    Place put(const Image& picture);

    std::unordered_map<uint64_t, Entry> entries_;
    std::unordered_set<long> sizes_;
    std::vector<Ref<Texture>> pages_;
    int penX_ = 0, penY_ = 0, rowHeight_ = 0;
    int generation_ = 0;
};

GlyphAtlas& glyphAtlas();

}  // namespace engine
