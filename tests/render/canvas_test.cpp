/*
 * Checks pictures that are drawn into a canvas and then shown as textures. Each test paints nodes
 * between begin() and end(), draws the canvas's texture on an offscreen picture and compares
 * single points. A canvas shows upside down unless its sprite is flipped, and the tests reckon
 * with that.
 */
#include "engine/render/canvas.h"

#include <gtest/gtest.h>

#include "engine/render/sprite.h"
#include "tests/support/offscreen.h"

namespace engine {
namespace {

using test::draw;
using test::Picture;

Sprite* atOrigin(Texture* texture) {
    Sprite* sprite = Sprite::createWith(texture);
    sprite->setAnchor({0, 0});
    return sprite;
}

// The blend stays set on the node. What was painted before remains on the canvas, and the mask
// below relies on it.
void paint(Canvas* canvas, Node* node, Blend blend = {}) {
    node->setBlend(blend);
    canvas->begin();
    node->visit(renderer(), {});
    canvas->end();
}

TEST(Canvas, StandsUpsideDownWhenShownAsItIs) {
    Canvas* canvas = Canvas::create({40, 40});
    paint(canvas, atOrigin(test::fourColours(40)));
    Sprite* sprite = atOrigin(canvas->texture());
    EXPECT_EQ(draw(sprite).at(10, 10), red);
    sprite->setFlipY(true);
    EXPECT_EQ(draw(sprite).at(10, 10), blue);
}

TEST(Canvas, ShowsHalfClearPicturesAsIfTheyWereDrawnDirectly) {
    Node* card = Node::create();
    card->addChild(atOrigin(test::plainTexture(20, 20, {200, 100, 0, 255})));
    card->addChild(atOrigin(test::plainTexture(40, 40, {0, 0, 255, 128})));
    const Picture direct = draw(card);
    Canvas* canvas = Canvas::create({40, 40});
    paint(canvas, card);
    Sprite* copy = atOrigin(canvas->texture());
    copy->setFlipY(true);
    const Picture copied = draw(copy);
    // At 10 the half clear blue lies over the opaque square, at 30 it lies alone, so there the
    // canvas itself stays half clear. Rounding may cost 1.
    for (const int at : {10, 30}) {
        EXPECT_NEAR(copied.at(at, at).r, direct.at(at, at).r, 1);
        EXPECT_NEAR(copied.at(at, at).b, direct.at(at, at).b, 1);
    }
}

// A map whose conquered parts are shown in other colours, cut out by alpha masks.
TEST(Canvas, CombinesTwoPicturesThroughAMask) {
    Image half = test::plainImage(40, 40, {0, 0, 0, 255});
    for (size_t pixel = 0; pixel < 40 * 20; ++pixel) half.rgba[pixel * 4 + 3] = 0;  // upper half clear
    Canvas* conquered = Canvas::create({40, 40});
    // Leaves alpha only in the lower half.
    paint(conquered, atOrigin(Texture::create(half, TextureKind::alphaOnly)),
          {BlendFactor::sourceAlpha, BlendFactor::destinationAlpha});
    // Green is multiplied by the alpha already there, so it stays in the lower half and vanishes
    // in the upper.
    paint(conquered, atOrigin(test::plainTexture(40, 40, {green, 255})),
          {BlendFactor::destinationAlpha, BlendFactor::zero});

    Canvas* map = Canvas::create({40, 40});
    Sprite* under = atOrigin(test::fourColours(40));
    // The map's own texture is shown unflipped below, which turns this picture upright again. The
    // conquered part is turned twice on its way and needs no flip.
    under->setFlipY(true);
    paint(map, under, {BlendFactor::one, BlendFactor::zero});
    paint(map, atOrigin(conquered->texture()), {BlendFactor::one, BlendFactor::oneMinusSourceAlpha});

    const Picture picture = draw(atOrigin(map->texture()));
    EXPECT_EQ(picture.at(10, 10), green);
    EXPECT_EQ(picture.at(10, 30), red);
    EXPECT_EQ(picture.at(30, 10), green);
}

TEST(Canvas, RefusesSizesThatNoTextureHas) {
    EXPECT_EQ(Canvas::create({0, 10}), nullptr);
    EXPECT_EQ(Canvas::create({100000, 1}), nullptr);
}

}  // namespace
}  // namespace engine
