/*
 * Draws the space beside the game in frame pixels, over a frame that is already drawn. The setters
 * fill one view for each side, and draw reads them: first the pictures, then the mask, which thus
 * also tints the pictures. Hiding empties both views, so after showing again each side needs its
 * place and picture anew. Everybody shares the one object that surround() gives.
 */
#include "host/surround.h"

#include <cmath>

#include "engine/app/director.h"
#include "engine/render/sprite.h"

using engine::director;
using engine::Rect;
using engine::renderer;
using engine::Size;
using engine::Sprite;

void Surround::show(bool shown) {
    shown_ = shown;
    if (!shown) views_ = {};
}

void Surround::place(Side side, const Rect& pixels) { view(side).place = pixels; }

void Surround::setPicture(Side side, const std::string& path) { view(side).picture = Sprite::create(path); }

void Surround::draw() const {
    const Rect frame({}, director().view().frameSize());
    renderer().beginPass(frame, frame);
    if (shown_) drawPictures();
    // A fully transparent mask would change nothing, so it costs no quads.
    if (mask_.a > 0) drawMask();
    renderer().flush();
}

void Surround::drawPictures() const {
    const Size frame = director().view().frameSize();
    for (const View& view : views_) {
        // The pictures overlap the game by a pixel; without room beside it nothing else would show.
        if (!view.picture || view.place.intersection({{}, frame}).size.width <= 1) continue;
        const Size size = view.picture->contentSize();
        // Places count down from the top of the frame, drawing counts up from its bottom. The
        // picture therefore hangs by its top left corner: in a frame 720 high, a place that starts
        // at 0 puts that corner at 720.
        view.picture->setAnchor({0, 1});
        // Whole pixels: a half one at the seam would belong to nobody.
        const float left = std::floor(view.place.left()), right = std::ceil(view.place.right());
        view.picture->setPosition({left, frame.height - view.place.bottom()});
        view.picture->setScale((right - left) / size.width, view.place.size.height / size.height);
        view.picture->visit(renderer(), {});
    }
}

void Surround::drawMask() const {
    const Size frame = director().view().frameSize();
    const Rect view = director().view().viewport();
    const float seam = shown_ ? 1 : 0;  // the pictures overlap the game so far
    // With pictures shown the game is taken as one pixel narrower on either side, so that the mask
    // covers the overlap too. Cutting it to the frame keeps the borders below from getting
    // negative sizes.
    const Rect game =
        Rect{view.left() + seam, view.bottom(), view.size.width - 2 * seam, view.size.height}.intersection(
            {{}, frame});
    // Left and right run the full height, the other two just the width of the game. No pixel is
    // covered twice, which would show with a translucent mask. A game from 200 to 800 in a frame
    // 1000 wide, with pictures, leaves 201 on either side.
    const Rect borders[] = {{0, 0, game.left(), frame.height},
                            {game.right(), 0, frame.width - game.right(), frame.height},
                            {game.left(), 0, game.size.width, game.bottom()},
                            {game.left(), game.top(), game.size.width, frame.height - game.top()}};
    for (const Rect& border : borders) {
        const engine::Quad quad{{{border.left(), border.bottom(), mask_, 0, 0},
                                 {border.right(), border.bottom(), mask_, 0, 0},
                                 {border.left(), border.top(), mask_, 0, 0},
                                 {border.right(), border.top(), mask_, 0, 0}}};
        renderer().draw({}, &quad, 1);
    }
}

Surround& surround() {
    // Not deleted at exit, so no picture is released while other statics are being destroyed.
    static Surround& shared = *new Surround;
    return shared;
}
