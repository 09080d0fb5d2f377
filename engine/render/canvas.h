#pragma once
// A picture that is drawn by nodes: between begin() and end(), whatever is drawn lands on it.
//   canvas->begin(); card->visit(renderer(), {}); canvas->end();
// Its texture, shown by a sprite as it is, stands upside down.

#include "engine/render/texture.h"

namespace engine {

class Canvas : public Object {
  public:
    // Clear at first. Null when the size is empty or more than the graphics card takes.
    static Canvas* create(Size size);
    bool init(Size size);

    void begin();
    // Drops what was drawn before; between begin() and end().
    void clear(ColourA colour = {0, 0, 0, 0});
    void end();
    Texture* texture() const { return texture_; }

  private:
    Ref<Texture> texture_;
    Size size_;
};

}  // namespace engine
