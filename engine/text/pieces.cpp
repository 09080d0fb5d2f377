/*
 * Draws textured rectangles in as few calls as their order allows. Neighbours with the same
 * texture are gathered into one run, so textures A A B A take three calls. Every piece needs a
 * texture, since its size turns pixels into texture coordinates.
 */
#include "engine/text/pieces.h"

namespace engine {

namespace {

Quad quadOf(const Piece& piece, const Affine& world, ColourA colour) {
    const Size whole = piece.texture->size();
    const Rect& place = piece.place;
    const Rect& source = piece.source;
    const float left = source.left() / whole.width, right = source.right() / whole.width;
    // Rows count from the top: what Rect calls the top is the lower edge in the picture.
    const float upper = source.bottom() / whole.height, lower = source.top() / whole.height;
    const auto corner = [&](float x, float y, float u, float v) {
        const Vec2 at = world.apply(Vec2{x, y});
        return Vertex{at.x, at.y, colour, u, v};
    };
    // For a source that starts at row 20 and is 10 high, in a texture of 100 rows, the lower
    // corners get v 0.3 and the upper ones 0.2.
    return {{corner(place.left(), place.bottom(), left, lower),
             corner(place.right(), place.bottom(), right, lower),
             corner(place.left(), place.top(), left, upper),
             corner(place.right(), place.top(), right, upper)}};
}

}  // namespace

void drawPieces(Renderer& renderer, const std::vector<Piece>& pieces, const Affine& world, ColourA colour,
                Material material) {
    // Keeps its memory between calls. The last piece always ends a run, so each call leaves it
    // empty; calls must not overlap.
    static std::vector<Quad> run;
    for (size_t i = 0; i < pieces.size(); ++i) {
        run.push_back(quadOf(pieces[i], world, colour));
        if (i + 1 < pieces.size() && pieces[i + 1].texture == pieces[i].texture) continue;
        material.texture = pieces[i].texture;
        renderer.draw(material, run.data(), run.size());
        run.clear();
    }
}

}  // namespace engine
