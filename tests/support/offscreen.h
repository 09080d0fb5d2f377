#pragma once
// Draws nodes without a display and reads the pixels back. The window opens at the first use and stays for
// the whole test program.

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

// Needed before textures are made.
void openWindow();

// On black, one design point a pixel. SHOTS=directory in the environment keeps each picture under the name of
// its test.
Picture draw(engine::Node* node);

engine::Image plainImage(int width, int height, engine::ColourA colour);
engine::Texture* plainTexture(int width, int height, engine::ColourA colour);

}  // namespace test
