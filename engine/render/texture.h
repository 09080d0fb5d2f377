#pragma once
// Pictures on the graphics card, and the cache that gives the same texture for the same path.

#include <string>
#include <unordered_map>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/base/object.h"

namespace engine {

// Pixels in memory: rows from the top, four bytes each, colour not multiplied by alpha.
struct Image {
    int width = 0, height = 0;
    std::vector<uint8_t> rgba;
    bool empty() const { return rgba.empty(); }
};
// Where nothing will ever be drawn, pictures need no more than their size.
void setPixelsWanted(bool wanted);
bool arePixelsWanted();
// PNG or JPG, told by content. Empty, with a log line naming `origin`, when it is neither or broken.
Image decodeImage(const std::vector<uint8_t>& bytes, const std::string& origin);
// Size of such a file's picture, without decoding it.
Size encodedSize(const std::vector<uint8_t>& bytes, const std::string& origin);
bool writePng(const std::string& path, const Image& image);
// From the lower left corner of what is drawn to at present; opaque.
Image readPixels(int width, int height);

// Alpha only: white, with the picture's alpha. For masks and glyphs.
enum class TextureKind { colour, alphaOnly };

class Texture : public Object {
  public:
    static Texture* create(const Image& image, TextureKind kind = TextureKind::colour);
    // Empty, to draw into: its contents stand upside down when shown as a picture.
    static Texture* createTarget(int width, int height);
    ~Texture() override;

    Size size() const { return {static_cast<float>(width_), static_cast<float>(height_)}; }
    unsigned handle() const { return handle_; }
    // Hides whatever lies below it.
    bool opaque() const { return opaque_; }
    // What was drawn into a target has its colours already multiplied by alpha.
    bool premultiplied() const { return target_; }
    // Where it came from; empty for made ones.
    const std::string& path() const { return path_; }
    void setPath(std::string path) { path_ = std::move(path); }
    void setRepeat(bool repeat);
    // For fine lines that are shown at less than half their size.
    void keepSmallerCopies();
    // Replaces a part, rows from the top (label atlases grow this way).
    void replace(int x, int y, const Image& part);

  private:
    Texture(const Image& image, TextureKind kind);
    unsigned handle_ = 0;
    int width_ = 0, height_ = 0;
    TextureKind kind_;
    bool target_ = false, opaque_ = false, hasSmallerCopies_ = false;
    std::string path_;
};

class TextureCache {
  public:
    // Null, with a log line, when the picture cannot be loaded.
    Texture* load(const std::string& path, TextureKind kind = TextureKind::colour);
    // Null when it is not loaded.
    Texture* find(const std::string& path, TextureKind kind = TextureKind::colour) const;
    void add(const std::string& path, Texture* texture);
    // What is there already stays. Null when there is nothing and the image is empty or too large.
    Texture* add(const std::string& path, const Image& image, TextureKind kind);
    void drop(const std::string& path);
    void dropUnused();
    void clear();
    // Pixel size without a texture; zero when there is no such picture.
    Size pictureSize(const std::string& path);

  private:
    std::unordered_map<std::string, Ref<Texture>> textures_;
};

TextureCache& textures();

}  // namespace engine
