#pragma once
// A picture in the scene: a whole file, a part of a texture or a sheet's frame.

#include "engine/render/sprite_frame.h"
#include "engine/scene/node.h"

namespace engine {

class Sprite : public Node {
  public:
    // Null when the picture cannot be loaded: callers fall back to another or go without.
    static Sprite* create(const std::string& path);
    static Sprite* create(const std::string& path, const Rect& rect);
    static Sprite* createEmpty();
    static Sprite* createWith(Texture* texture);
    static Sprite* createWith(SpriteFrame* frame);
    static Sprite* createFromFrame(const std::string& name);

    Sprite();
    bool init(Texture* texture, const Rect& rect);

    // Whole texture; a null one shows nothing.
    void setTexture(Texture* texture);
    Texture* texture() const { return texture_; }
    // Part of the texture, pixels from the top left.
    void setTextureRect(const Rect& rect);
    const Rect& textureRect() const { return rect_; }
    void setFrame(SpriteFrame* frame);
    // The present picture as a frame, to put it back later.
    SpriteFrame* frame() const;
    void setFlipX(bool flip);
    void setFlipY(bool flip);
    bool flipX() const { return flipX_; }
    bool flipY() const { return flipY_; }

    void draw(Renderer& renderer, const Affine& world) override;
    std::string shownPicture() const override;

    // For nodes that draw the picture in their own way: a point of it, 0 to 1 from the lower left, in the
    // sprite's points, with its tint and its place in the texture.
    Vertex vertexAt(Vec2 part) const;

  private:
    void show(Texture* texture, const Rect& rect, SpriteFrame* frame);
    void layOut();
    Ref<Texture> texture_;
    Ref<SpriteFrame> frame_;  // null when the picture was not set as a frame
    Rect rect_;
    bool flipX_ = false, flipY_ = false;
    Vec2 low_, high_;        // the drawn part of the content rectangle
    Vec2 texturePoints_[4];  // in the order of Quad
};

}  // namespace engine
