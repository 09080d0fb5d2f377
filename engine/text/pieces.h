#pragma once
// Parts of textures side by side: what every kind of label draws.

#include <vector>

#include "engine/render/renderer.h"
#include "engine/render/texture.h"

namespace engine {

struct Piece {
    const Texture* texture = nullptr;
    Rect place;   // in the label's points
    Rect source;  // in texture pixels, from the top left
};

// `material` gives shader and blend; its texture is set for each run of pieces.
void drawPieces(Renderer& renderer, const std::vector<Piece>& pieces, const Affine& world, ColourA colour,
                Material material);

}  // namespace engine
