#pragma once
// A font file: how wide its characters are at any size, and their pictures. Advances are kept in font units,
// so measuring costs a table look-up whatever the size.

#include <array>
#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

struct FT_FaceRec_;

namespace engine {

class Font {
  public:
    // Tells the fonts apart.
    uint8_t id() const { return id_; }

    // The face that stands for a font name. Never fails: a face without a file measures and shows nothing.
    static Font& named(std::string_view name);

    struct Glyph {
        uint32_t index = 0;
        float advance = 0;  // for size 1
    };
    const Glyph& glyph(char32_t character) {
        const size_t page = character >> 8;
        return (pages_[page] ? *pages_[page] : loadPage(page))[character & 0xFF];
    }
    float lineHeight(float size) const;
    // From the top of a line to its base line.
    float ascent(float size) const;

    // Coverage, one byte a pixel, rows from the top. `left` and `top` lead from the pen to the upper left
    // corner.
    struct Picture {
        int width = 0, height = 0, left = 0, top = 0;
        std::vector<uint8_t> coverage;
    };
    // `shift` moves the outline to the right by a part of a pixel.
    Picture rasterise(uint32_t glyph, float pixelSize, float shift) const;

  private:
    using Page = std::array<Glyph, 256>;
    static constexpr size_t pageCount = 0x110000 / 256;

    struct Source;
    explicit Font(const Source& source);
    Page& loadPage(size_t page);

    const uint8_t id_;
    FT_FaceRec_* face_ = nullptr;
    std::array<std::unique_ptr<Page>, pageCount> pages_;
};

}  // namespace engine
