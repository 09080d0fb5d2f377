#pragma once
// What lies beside the game view when the window is wider than the game: a picture on either side, and a
// mask of one colour over the border.

#include <array>
#include <string>

#include "engine/base/geometry.h"
#include "engine/base/object.h"

namespace engine {
class Sprite;
}

enum class Side { left, right };

class Surround {
  public:
    void show(bool shown);
    // Frame pixels from the top left.
    void place(Side side, const engine::Rect& pixels);
    void setPicture(Side side, const std::string& path);
    void setMask(engine::ColourA colour) { mask_ = colour; }
    // Over a frame that is drawn.
    void draw() const;

  private:
    struct View {
        engine::Rect place;
        engine::Ref<engine::Sprite> picture;
    };
    View& view(Side side) { return views_[static_cast<size_t>(side)]; }
    void drawPictures() const;
    void drawMask() const;

    std::array<View, 2> views_;
    bool shown_ = false;
    engine::ColourA mask_{0, 0, 0, 0};
};

Surround& surround();
