#pragma once
// A picture stretched to any content size whose corners keep theirs: panels, frames, buttons.

#include "engine/render/sprite.h"

namespace engine {

class NineSlice : public Node {
  public:
    // `stretched` is the part between the corners, in the picture's pixels from the top left; empty: the
    // middle third each way. Null when the picture cannot be loaded.
    static NineSlice* create(const std::string& path, const Rect& stretched = {});
    static NineSlice* createWith(SpriteFrame* frame, const Rect& stretched = {});

    NineSlice();
    bool init(Sprite* picture, const Rect& stretched);

    // The size stays.
    void setFrame(SpriteFrame* frame) { picture_->setFrame(frame); }
    SpriteFrame* frame() const { return picture_->frame(); }
    void setStretched(const Rect& stretched) { stretched_ = stretched; }
    const Rect& stretched() const { return stretched_; }

    void draw(Renderer& renderer, const Affine& world) override;
    std::string shownPicture() const override { return picture_->shownPicture(); }

  private:
    Ref<Sprite> picture_;
    Rect stretched_;
};

}  // namespace engine
