/*
 * Makes OpenGL ES textures from pixels in memory and caches them by path. The pixels are converted
 * by inFormat() and described by formatOf(), and both follow the same choice of byte order, so
 * they have to be changed together. The cache looks for a known texture first and only then reads,
 * decodes and uploads the file; a failure on the way posts a notice and stores nothing. Uploading
 * needs a current graphics context and leaves the texture bound.
 */
#include "engine/render/texture.h"

#include <GLES2/gl2.h>
#include <GLES2/gl2ext.h>

#include <cstring>
#include <utility>

#include "engine/base/log.h"
#include "engine/base/notices.h"
#include "engine/io/files.h"

namespace engine {
namespace {

bool graphicsCan(const char* extension) {
    const auto* all = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
    // The list is null when no context is current, which counts as not having the extension.
    return all && std::strstr(all, extension);
}

// The order of a window's own pixels: software graphics copy these many times as fast.
bool blueFirst() {
    // Asked once and kept, so the first call needs a current context. A texture's later parts thus
    // arrive in the same order as its first pixels.
    static const bool known = graphicsCan("GL_EXT_texture_format_BGRA8888");
    return known;
}

GLenum formatOf(TextureKind kind) {
    if (kind == TextureKind::alphaOnly) return GL_LUMINANCE_ALPHA;
    return blueFirst() ? GL_BGRA_EXT : GL_RGBA;
}

std::vector<uint8_t> inFormat(const Image& image, TextureKind kind) {
    std::vector<uint8_t> pixels = image.rgba;
    if (kind == TextureKind::alphaOnly) {
        // The standard shaders multiply by the texture's colour, so it has to read as white.
        pixels.assign(pixels.size() / 2, 255);
        // Two bytes for each pixel, white and then alpha: the alpha of pixel 2 moves from byte 11
        // to byte 5.
        for (size_t i = 0; i * 4 < image.rgba.size(); ++i) pixels[i * 2 + 1] = image.rgba[i * 4 + 3];
    } else if (blueFirst()) {
        for (size_t i = 0; i < pixels.size(); i += 4) std::swap(pixels[i], pixels[i + 2]);
    }
    return pixels;
}

bool isOpaque(const Image& image) {
    for (size_t i = 3; i < image.rgba.size(); i += 4)
        if (image.rgba[i] != 255) return false;
    return true;
}

bool isWhole(const Image& image) {
    // Multiplied as size_t because int would overflow: 30000 by 30000 pixels are 3.6 billion
    // bytes. Later loops rely on the pixels matching the size.
    return image.width > 0 && image.height > 0 &&
           image.rgba.size() ==
               size_t{4} * static_cast<size_t>(image.width) * static_cast<size_t>(image.height);
}

bool fitsGraphicsCard(const Image& image) {
    GLint most = 0;
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &most);
    if (image.width <= most && image.height <= most) return true;
    logf("texture: %d by %d pixels are more than the graphics card takes", image.width, image.height);
    return false;
}

std::string cacheKey(const std::string& path, TextureKind kind) {
    // Lets both kinds of one picture be cached side by side, "a.png" and "a.png|alpha".
    return kind == TextureKind::alphaOnly ? path + "|alpha" : path;
}

}  // namespace

Texture::Texture(const Image& image, TextureKind kind)
    : width_(image.width), height_(image.height), kind_(kind), opaque_(isOpaque(image)) {
    // With a size alone, handle_ stays 0, which OpenGL takes as no texture.
    if (image.empty()) return;
    glGenTextures(1, &handle_);
    glBindTexture(GL_TEXTURE_2D, handle_);
    // Rows follow each other without padding. With the default alignment of 4, an alpha-only row
    // of 3 pixels, 6 bytes, would be read as 8.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    const GLenum format = formatOf(kind);
    // ES 2 wants the internal format to equal the format. The converted pixels are a temporary
    // that lasts until the call returns, by which time OpenGL has copied them.
    glTexImage2D(GL_TEXTURE_2D, 0, static_cast<GLint>(format), width_, height_, 0, format, GL_UNSIGNED_BYTE,
                 inFormat(image, kind).data());
    // The default filter expects mipmaps, and without them the texture would not be complete and
    // would sample as black.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    setRepeat(false);
}

Texture* Texture::create(const Image& image, TextureKind kind) {
    // Where pixels are not wanted, an image with just its size passes and skips the checks.
    const bool isSizeAlone = !arePixelsWanted() && image.empty() && image.width > 0;
    if (!isSizeAlone && (!isWhole(image) || !fitsGraphicsCard(image))) return nullptr;
    auto* texture = new Texture(image, kind);
    texture->autorelease();
    return texture;
}

Texture* Texture::createTarget(int width, int height) {
    Image clear;
    clear.width = width;
    clear.height = height;
    // Checked before the pixels are allocated, so an excessive size costs no memory. The resize
    // then fills them with zeros, which makes the target transparent and not opaque.
    if (width <= 0 || height <= 0 || !fitsGraphicsCard(clear)) return nullptr;
    clear.rgba.resize(size_t{4} * static_cast<size_t>(width) * static_cast<size_t>(height));
    Texture* texture = create(clear);
    if (texture) texture->target_ = true;
    return texture;
}

Texture::~Texture() { glDeleteTextures(1, &handle_); }

void Texture::setRepeat(bool repeat) {
    const GLint wrap = repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glBindTexture(GL_TEXTURE_2D, handle_);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
}

void Texture::keepSmallerCopies() {
    // Marked at the first call, so later ones do nothing, even where the extension is lacking.
    if (std::exchange(hasSmallerCopies_, true)) return;
    // Plain ES 2 makes mipmaps only for sizes that are powers of two; without the extension the
    // linear filter stays.
    if (!graphicsCan("GL_OES_texture_npot")) return;
    glBindTexture(GL_TEXTURE_2D, handle_);
    glGenerateMipmap(GL_TEXTURE_2D);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
}

void Texture::replace(int x, int y, const Image& part) {
    if (!isWhole(part)) return;
    // Can only go from opaque to not opaque, since a solid part says nothing about the rest.
    opaque_ = opaque_ && isOpaque(part);
    glBindTexture(GL_TEXTURE_2D, handle_);
    // Depends on the unpack alignment of 1 set in the constructor, which is shared by all
    // textures.
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, part.width, part.height, formatOf(kind_), GL_UNSIGNED_BYTE,
                    inFormat(part, kind_).data());
}

Image readPixels(int width, int height) {
    Image image;
    image.width = width;
    image.height = height;
    const size_t stride = static_cast<size_t>(width) * 4;
    std::vector<uint8_t> fromBottom(stride * static_cast<size_t>(height));
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, fromBottom.data());
    image.rgba.reserve(fromBottom.size());
    // OpenGL gives the lowest row first, so the rows are copied from last to first: 2, 1, 0 for a
    // height of 3.
    for (int row = height - 1; row >= 0; --row) {
        const auto start = fromBottom.begin() + static_cast<std::ptrdiff_t>(stride) * row;
        image.rgba.insert(image.rgba.end(), start, start + static_cast<std::ptrdiff_t>(stride));
    }
    for (size_t i = 3; i < image.rgba.size(); i += 4) image.rgba[i] = 255;
    return image;
}

Texture* TextureCache::load(const std::string& path, TextureKind kind) {
    if (Texture* known = find(path, kind)) return known;
    const Bytes bytes = files().read(path);
    // An unreadable file goes on as an empty image, so add() reports missing and broken files in
    // the same way.
    return add(path, bytes.empty() ? Image() : decodeImage(bytes, path), kind);
}

Texture* TextureCache::find(const std::string& path, TextureKind kind) const {
    const auto found = textures_.find(cacheKey(path, kind));
    return found == textures_.end() ? nullptr : found->second.get();
}

// Replaces what is there, unlike the other overload. It is stored as the colour kind, and the
// texture's own path is left alone.
void TextureCache::add(const std::string& path, Texture* texture) { textures_[path] = texture; }

Texture* TextureCache::add(const std::string& path, const Image& image, TextureKind kind) {
    if (Texture* known = find(path, kind)) return known;
    Texture* texture = Texture::create(image, kind);
    if (!texture) {
        notices().post(fileUnreadable, path);
        return nullptr;
    }
    texture->setPath(path);
    textures_[cacheKey(path, kind)] = texture;
    return texture;
}

void TextureCache::drop(const std::string& path) {
    for (const TextureKind kind : {TextureKind::colour, TextureKind::alphaOnly})
        textures_.erase(cacheKey(path, kind));
}

void TextureCache::dropUnused() {
    for (auto entry = textures_.begin(); entry != textures_.end();) {
        entry = entry->second->references() == 1 ? textures_.erase(entry) : std::next(entry);
    }
}

void TextureCache::clear() { textures_.clear(); }

Size TextureCache::pictureSize(const std::string& path) {
    // Looks only for the colour kind; otherwise the file is read on each call, as the size is not
    // kept.
    if (const Texture* known = find(path)) return known->size();
    const Bytes bytes = files().read(path);
    return bytes.empty() ? Size() : encodedSize(bytes, path);
}

TextureCache& textures() {
    // Never destroyed, so no texture is deleted during exit, when the graphics context may be
    // gone.
    static TextureCache& cache = *new TextureCache;
    return cache;
}

}  // namespace engine
