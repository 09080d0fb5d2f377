/*
 * Draws small scenes of clip and mask nodes off screen and reads single pixels back to see what
 * was let through. The scenes are built from plain coloured squares, so a pixel's colour tells
 * which node drew it, and black means that nothing did. The large squares reach well past the
 * clipped area, so an edge found inside them comes from the clip or the mask. The nested scenes
 * also draw a sibling after the inner node, because the outer limit has to be in force again by
 * then.
 */
#include "engine/render/clip.h"

#include <gtest/gtest.h>

#include "engine/render/canvas.h"
#include "engine/render/sprite.h"
#include "tests/support/offscreen.h"

namespace engine {
namespace {

using test::draw;
using test::Picture;

// Placed by its lower left corner.
Sprite* square(int side, ColourA colour, Vec2 at) {
    Sprite* sprite = Sprite::createWith(test::plainTexture(side, side, colour));
    sprite->setAnchor({0, 0});
    sprite->setPosition(at);
    return sprite;
}

Sprite* background() { return square(150, {red, 255}, {}); }

TEST(ClipNode, NestedClipsShowWhatBothContain) {
    // In the window the outer clip covers 20 to 80 and the inner one, at 20 + 30, covers 50 to
    // 110, so both contain 50 to 80.
    ClipNode* outer = ClipNode::create({60, 60});
    outer->setPosition({20, 20});
    ClipNode* inner = ClipNode::create({60, 60});
    inner->setPosition({30, 30});
    outer->addChild(inner);
    inner->addChild(square(150, {green, 255}, {-50, -50}));
    outer->addChild(square(10, {blue, 255}, {0, 0}));
    Node* root = Node::create();
    root->addChild(outer);
    // Lies at 100 to 110, where a clip left over from the outer node would hide it.
    root->addChild(square(10, {white, 255}, {100, 100}));

    const Picture picture = draw(root);
    EXPECT_EQ(picture.at(49, 60), black);  // left of the inner one
    EXPECT_EQ(picture.at(51, 51), green);
    EXPECT_EQ(picture.at(79, 79), green);
    EXPECT_EQ(picture.at(81, 81), black);    // in the inner one, beyond the outer
    EXPECT_EQ(picture.at(25, 25), blue);     // the outer clip is back after the inner
    EXPECT_EQ(picture.at(105, 105), white);  // and none after both
}

TEST(MaskNode, ShowsInsideOrOutsideTheShape) {
    MaskNode* mask = MaskNode::create(square(40, {white, 255}, {10, 10}));
    // The shape moves with the mask: its square covers 10 + 10 = 20 to 60 in the window, while the
    // background starts at 10. So 15, 15 has something to show but lies outside the shape.
    mask->setPosition({10, 10});
    mask->addChild(background());
    Picture picture = draw(mask);
    EXPECT_EQ(picture.at(21, 21), red);
    EXPECT_EQ(picture.at(15, 15), black);
    mask->setInverted(true);
    picture = draw(mask);
    EXPECT_EQ(picture.at(21, 21), black);
    EXPECT_EQ(picture.at(15, 15), red);
}

TEST(MaskNode, LeavesOutPixelsUpToTheAlphaThreshold) {
    Node* shape = Node::create();
    shape->addChild(square(20, {255, 255, 255, 100}, {0, 0}));
    shape->addChild(square(20, {255, 255, 255, 200}, {20, 0}));
    MaskNode* mask = MaskNode::create(shape);
    mask->addChild(background());
    // The two halves of the shape have alphas of 100 / 255 = 0.39 and 200 / 255 = 0.78, one on
    // either side of the threshold.
    mask->setAlphaThreshold(0.5f);
    const Picture picture = draw(mask);
    EXPECT_EQ(picture.at(10, 10), black);
    EXPECT_EQ(picture.at(30, 10), red);
}

TEST(MaskNode, NestsAndWorksOnCanvases) {
    MaskNode* outer = MaskNode::create(square(40, {white, 255}, {0, 0}));
    MaskNode* hole = MaskNode::create(square(20, {white, 255}, {10, 10}));
    hole->setInverted(true);
    hole->addChild(background());
    outer->addChild(hole);
    outer->addChild(square(4, {blue, 255}, {18, 18}));  // after the inner mask the outer one is back
    const auto check = [](const Picture& picture) {
        EXPECT_EQ(picture.at(5, 5), red);
        EXPECT_EQ(picture.at(12, 12), black);
        EXPECT_EQ(picture.at(20, 20), blue);
        EXPECT_EQ(picture.at(45, 45), black);
    };
    check(draw(outer));

    Canvas* canvas = Canvas::create({100, 100});
    canvas->begin();
    outer->visit(renderer(), {});
    canvas->end();
    Sprite* sprite = Sprite::createWith(canvas->texture());
    sprite->setAnchor({0, 0});
    // The canvas's texture comes out upside down in a sprite. Unflipped, the pixel at 5, 5 would
    // show the canvas near its upper edge, which is black.
    sprite->setFlipY(true);
    check(draw(sprite));
}

}  // namespace
}  // namespace engine
