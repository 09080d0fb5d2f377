/*
 * Shows one rectangle of a texture as a single quad. Each way of choosing a picture ends in
 * show(), which stores texture, rectangle and frame together and has layOut() work out the corners
 * and their places in the texture. Flipping repeats only that last step. draw() and vertexAt()
 * read the results, so code that changes the texture, rectangle, frame or flips has to call
 * layOut() afterwards.
 */
#include "engine/render/sprite.h"

namespace engine {
namespace {

// Lower left, lower right, upper left, upper right of the area in the texture, rows from the top. A frame
// that lies on its side was turned clockwise: its top edge is the area's right one.
void placeInTexture(const Rect& rect, bool rotated, Size texture, Vec2 (&points)[4]) {
    // The rectangle keeps the frame's upright size, so a turned frame needs the two exchanged to
    // find its area in the sheet: a 30 by 10 frame covers 10 by 30 texture pixels.
    const float width = rotated ? rect.size.height : rect.size.width;
    const float height = rotated ? rect.size.width : rect.size.height;
    const float left = rect.left() / texture.width, right = (rect.left() + width) / texture.width;
    // Rows count from the top here, so the smaller y, which bottom() gives, is the upper edge in
    // the texture.
    const float top = rect.bottom() / texture.height, bottom = (rect.bottom() + height) / texture.height;
    const Vec2 upright[4] = {{left, bottom}, {right, bottom}, {left, top}, {right, top}};
    const Vec2 turned[4] = {{left, top}, {left, bottom}, {right, top}, {right, bottom}};
    std::copy_n(rotated ? turned : upright, 4, points);
}

Rect whole(const Texture* texture) { return texture ? Rect({}, texture->size()) : Rect(); }

}  // namespace

Sprite::Sprite() { setAnchor({0.5f, 0.5f}); }

Sprite* Sprite::create(const std::string& path) { return createWith(textures().load(path)); }

Sprite* Sprite::create(const std::string& path, const Rect& rect) {
    Texture* texture = textures().load(path);
    return texture ? make<Sprite>(texture, rect) : nullptr;
}

Sprite* Sprite::createEmpty() { return make<Sprite>(nullptr, Rect()); }

Sprite* Sprite::createWith(Texture* texture) {
    return texture ? make<Sprite>(texture, whole(texture)) : nullptr;
}

Sprite* Sprite::createWith(SpriteFrame* frame) {
    if (!frame) return nullptr;
    Sprite* sprite = createEmpty();
    sprite->setFrame(frame);
    return sprite;
}

Sprite* Sprite::createFromFrame(const std::string& name) { return createWith(frames().find(name)); }

bool Sprite::init(Texture* texture, const Rect& rect) {
    show(texture, rect, nullptr);
    return true;
}

void Sprite::setTexture(Texture* texture) { show(texture, whole(texture), nullptr); }

void Sprite::setTextureRect(const Rect& rect) { show(texture_, rect, nullptr); }

// A null frame leaves the present picture in place, whereas setTexture() with null takes it away.
void Sprite::setFrame(SpriteFrame* frame) {
    if (frame) show(frame->texture(), frame->rect(), frame);
}

// Without a stored frame, each call makes a new, nameless one.
SpriteFrame* Sprite::frame() const { return frame_ ? frame_.get() : SpriteFrame::create(texture_, rect_); }

void Sprite::setFlipX(bool flip) {
    flipX_ = flip;
    layOut();
}

void Sprite::setFlipY(bool flip) {
    flipY_ = flip;
    layOut();
}

void Sprite::show(Texture* texture, const Rect& rect, SpriteFrame* frame) {
    // Has to read texture_ before it is replaced. Blending changes only when the two textures
    // differ in this, so a blend set by hand outlasts a change between ordinary textures.
    const bool was = texture_ && texture_->premultiplied(), is = texture && texture->premultiplied();
    if (was != is) {
        setBlend(is ? premultipliedBlend : Blend());
        setOpacityModifiesColour(is);
    }
    // Holds the frame during the call, because `rect` may refer to the rectangle inside it.
    const Ref<SpriteFrame> held = frame;
    texture_ = texture;
    rect_ = rect;
    frame_ = held;
    setContentSize(frame ? frame->originalSize() : rect.size);
    layOut();
}

void Sprite::layOut() {
    if (!texture_) return;
    const bool rotated = frame_ && frame_->rotated();
    placeInTexture(rect_, rotated, texture_->size(), texturePoints_);
    Vec2 offset = frame_ ? frame_->offset() : Vec2();
    // Mirrors by exchanging texture places while the corners stay put. The offset changes sign
    // too, so that a trimmed picture is mirrored about the centre of the untrimmed one.
    if (flipX_) {
        std::swap(texturePoints_[0], texturePoints_[1]);
        std::swap(texturePoints_[2], texturePoints_[3]);
        offset.x = -offset.x;
    }
    if (flipY_) {
        std::swap(texturePoints_[0], texturePoints_[2]);
        std::swap(texturePoints_[1], texturePoints_[3]);
        offset.y = -offset.y;
    }
    const Size untrimmed = frame_ ? frame_->originalSize() : rect_.size;
    // A picture of 100 by 100 trimmed to 60 by 40 with offset (5, -10) gets low_ (25, 20) and
    // high_ (85, 60).
    low_ =
        offset + Vec2{(untrimmed.width - rect_.size.width) / 2, (untrimmed.height - rect_.size.height) / 2};
    high_ = low_ + Vec2{rect_.size.width, rect_.size.height};
}

Vertex Sprite::vertexAt(Vec2 part) const {
    // Follows the picture's bottom and left edges from its lower left corner, so it holds for
    // turned and flipped pictures too.
    const Vec2 texture = texturePoints_[0] + (texturePoints_[1] - texturePoints_[0]) * part.x +
                         (texturePoints_[2] - texturePoints_[0]) * part.y;
    return {low_.x + (high_.x - low_.x) * part.x, low_.y + (high_.y - low_.y) * part.y, tint(), texture.x,
            texture.y};
}

void Sprite::draw(Renderer& renderer, const Affine& world) {
    if (!texture_) return;
    const ColourA colour = tint();
    const Vec2 low = world.apply(low_), high = world.apply(high_);
    // Without rotation or skew the other two corners share their coordinates with these, which
    // saves two transforms.
    const bool upright = world.b == 0 && world.c == 0;
    const Vec2 right = upright ? Vec2{high.x, low.y} : world.apply({high_.x, low_.y});
    const Vec2 left = upright ? Vec2{low.x, high.y} : world.apply({low_.x, high_.y});
    const auto corner = [&](Vec2 at, Vec2 texture) {
        return Vertex{at.x, at.y, colour, texture.x, texture.y};
    };
    const Quad quad{{corner(low, texturePoints_[0]), corner(right, texturePoints_[1]),
                     corner(left, texturePoints_[2]), corner(high, texturePoints_[3])}};
    renderer.draw(material(texture_), &quad, 1);
}

std::string Sprite::shownPicture() const {
    if (frame_ && !frame_->name().empty()) return frame_->name();
    return texture_ ? texture_->path() : std::string();
}

}  // namespace engine
