#pragma once
// Draws nodes without a display and reads the pixels back. Programs that use this have a window, unseen, from
// before their first test until after their last.

#include <iosfwd>
#include <string>

#include "engine/render/texture.h"
#include "engine/scene/node.h"

namespace test {

inline constexpr float pictureWidth = 200, pictureHeight = 150;

class Picture {
  public:
    explicit Picture(engine::Image image) : image_(std::move(image)) {}
    // From the lower left, as nodes are placed.
    engine::Colour at(int x, int y) const;
    void save(const std::string& path) const { engine::writePng(path, image_); }

  private:
    engine::Image image_;
};

// On black, one design point a pixel. SHOTS=directory in the environment keeps each picture under the name of
// its test.
Picture draw(engine::Node* node);

engine::Image plainImage(int width, int height, engine::ColourA colour);
engine::Texture* plainTexture(int width, int height, engine::ColourA colour);

// A picture of four squares: red and green above, blue and white below.
engine::Texture* fourColours(int side);

}  // namespace test

namespace engine {

inline constexpr Colour black{0, 0, 0}, red{255, 0, 0}, green{0, 255, 0}, blue{0, 0, 255},
    white{255, 255, 255};
void PrintTo(Colour colour, std::ostream* out);

}  // namespace engine
