/*
 * Draws one picture as nine quads, so that its corners keep their size while the edges and the
 * middle stretch to the content size. The sprite is not drawn itself; it lends its texture and
 * texture coordinates. Each axis is cut at four lines, and the lines of both axes cross at the
 * corners of the quads.
 */
#include "engine/render/nine_slice.h"

namespace engine {
namespace {

// Where the picture is cut along one axis: lines in its own pixels, and where they come to lie.
struct Cuts {
    float picture[4];
    float shown[4];
};

Cuts cut(float picture, float before, float after, float shown) {
    // Too small for both ends, they shrink alike and the middle is left out.
    const float ends = before + after;
    const float shrink = ends > shown && ends > 0 ? shown / ends : 1;
    return {{0, before, picture - after, picture}, {0, before * shrink, shown - after * shrink, shown}};
}

}  // namespace

NineSlice* NineSlice::create(const std::string& path, const Rect& stretched) {
    Sprite* picture = Sprite::create(path);
    return picture ? make<NineSlice>(picture, stretched) : nullptr;
}

NineSlice* NineSlice::createWith(SpriteFrame* frame, const Rect& stretched) {
    Sprite* picture = Sprite::createWith(frame);
    return picture ? make<NineSlice>(picture, stretched) : nullptr;
}

NineSlice::NineSlice() { setAnchor({0.5f, 0.5f}); }

bool NineSlice::init(Sprite* picture, const Rect& stretched) {
    picture_ = picture;
    stretched_ = stretched;
    setContentSize(picture->contentSize());
    return true;
}

void NineSlice::draw(Renderer& renderer, const Affine& world) {
    const Size picture = picture_->textureRect().size, shown = contentSize();
    const Rect middle = stretched_.size == Size() ? Rect(picture.width / 3, picture.height / 3,
                                                         picture.width / 3, picture.height / 3)
                                                  : stretched_;
    const Cuts columns = cut(picture.width, middle.left(), picture.width - middle.right(), shown.width);
    // Rows run from the bottom up while `stretched` counts from the picture's top, so the lower
    // end comes from top() and the upper from bottom().
    const Cuts rows = cut(picture.height, picture.height - middle.top(), middle.bottom(), shown.height);

    const ColourA colour = tint();
    const auto corner = [&](size_t column, size_t row) {
        // vertexAt takes shares of the picture from 0 to 1. Only its texture coordinates survive;
        // position and colour are replaced below.
        Vertex vertex =
            picture_->vertexAt({columns.picture[column] / picture.width, rows.picture[row] / picture.height});
        const Vec2 at = world.apply(Vec2{columns.shown[column], rows.shown[row]});
        vertex.x = at.x;
        vertex.y = at.y;
        vertex.colour = colour;
        return vertex;
    };
    Quad quads[9];
    for (size_t i = 0; i < 9; ++i) {
        const size_t x = i % 3, y = i / 3;
        quads[i] = {{corner(x, y), corner(x + 1, y), corner(x, y + 1), corner(x + 1, y + 1)}};
    }
    renderer.draw(material(picture_->texture()), quads, 9);
}

}  // namespace engine
