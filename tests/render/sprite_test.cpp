/*
 * Draws sprites off screen and compares pixels to check how frames, flips, blending and the order
 * of children come out. A picture with a different colour in each quarter makes a wrong turn or
 * flip visible, and plain pictures serve for position and blending. The later tests go below the
 * sprite to the renderer, for the number of draw calls and for drawing a texture directly. The
 * draw calls are read right after the picture was drawn.
 */
#include "engine/render/sprite.h"

#include <gtest/gtest.h>

#include "tests/support/offscreen.h"

namespace engine {

namespace {

using test::draw;
using test::Picture;
using test::plainTexture;

// Colours of the four quarters, the lower row first, so expected values read from bottom to top.
struct Corners {
    Colour lowerLeft, lowerRight, upperLeft, upperRight;
    friend bool operator==(const Corners& a, const Corners& b) {
        return a.lowerLeft == b.lowerLeft && a.lowerRight == b.lowerRight && a.upperLeft == b.upperLeft &&
               a.upperRight == b.upperRight;
    }
};

// Looks 5 pixels from the centre in both directions, which is the middle of each quarter when a
// picture of 20 by 20 is centred at x, y.
Corners cornersAround(const Picture& picture, int x, int y) {
    return {picture.at(x - 5, y - 5), picture.at(x + 5, y - 5), picture.at(x - 5, y + 5),
            picture.at(x + 5, y + 5)};
}

TEST(Sprite, StandsUprightAndFlips) {
    Sprite* sprite = Sprite::createWith(test::fourColours(20));
    sprite->setPosition({50, 50});
    EXPECT_EQ(cornersAround(draw(sprite), 50, 50), (Corners{blue, white, red, green}));
    sprite->setFlipX(true);
    EXPECT_EQ(cornersAround(draw(sprite), 50, 50), (Corners{white, blue, green, red}));
    // Added to the flip in x that is still set, so the result is a half turn of the first picture.
    sprite->setFlipY(true);
    EXPECT_EQ(cornersAround(draw(sprite), 50, 50), (Corners{green, red, white, blue}));
}

TEST(Sprite, ShowsAFrameThatLiesOnItsSideInTheSheet) {
    // Turned clockwise: the sheet's upper right is the picture's upper left.
    Texture* sheet = test::fourColours(20);
    SpriteFrame* frame = SpriteFrame::create(sheet, {0, 0, 20, 20}, true);
    Sprite* sprite = Sprite::createWith(frame);
    sprite->setPosition({50, 50});
    EXPECT_EQ(cornersAround(draw(sprite), 50, 50), (Corners{red, blue, green, white}));
}

TEST(Sprite, PutsATrimmedFrameWhereItWasInTheWholePicture) {
    Texture* texture = plainTexture(10, 10, {red, 255});
    // 10 by 10 of a 40 by 40 picture, in its upper right corner.
    Sprite* sprite =
        Sprite::createWith(SpriteFrame::create(texture, {0, 0, 10, 10}, false, {15, 15}, {40, 40}));
    sprite->setPosition({50, 50});
    EXPECT_EQ(sprite->contentSize(), (Size{40, 40}));
    Picture picture = draw(sprite);
    EXPECT_EQ(picture.at(65, 65), red);
    EXPECT_EQ(picture.at(55, 55), black);
    // The flip mirrors the whole picture and not just the trimmed part, so the offset changes sign
    // and the part is now around 50 - 15 = 35.
    sprite->setFlipX(true);
    EXPECT_EQ(draw(sprite).at(35, 65), red);
}

TEST(Sprite, BlendsByOpacityColourAndFactors) {
    Node* root = Node::create();
    Sprite* below = Sprite::createWith(plainTexture(100, 100, {red, 255}));
    Sprite* above = Sprite::createWith(plainTexture(50, 50, {white, 255}));
    // Added first but with the higher order, so it has to be drawn last nevertheless.
    root->addChild(above, 1);
    root->addChild(below, 0);
    above->setColour(blue);
    // 102 / 255 = 0.4, so blue gives 102 and the red below keeps 0.6 * 255 = 153.
    above->setOpacity(102);
    EXPECT_EQ(draw(root).at(10, 10), (Colour{153, 0, 102}));
    above->setOpacity(255);
    // Both factors at one add the colours up instead of covering what lies below.
    above->setBlend({BlendFactor::one, BlendFactor::one});
    EXPECT_EQ(draw(root).at(10, 10), (Colour{255, 0, 255}));
}

TEST(Sprite, ShowsWhatLiesBelowOnceItsPictureHasAHole) {
    Texture* wall = test::plainTexture(20, 20, {red, 255});
    Node* root = Node::create();
    for (Texture* texture : {test::plainTexture(20, 20, {blue, 255}), wall}) {
        Sprite* sprite = Sprite::createWith(texture);
        sprite->setAnchor({0, 0});
        root->addChild(sprite);
    }
    // Drawn once while the wall is still opaque, so that the change has to take effect on a
    // texture already in use.
    EXPECT_EQ(draw(root).at(5, 5), red);
    // Rows of a texture count from the top, so 0, 10 is the lower left quarter of the 20 by 20
    // picture.
    wall->replace(0, 10, test::plainImage(10, 10, {0, 0, 0, 0}));
    const Picture picture = draw(root);
    EXPECT_EQ(picture.at(5, 5), blue);
    EXPECT_EQ(picture.at(15, 5), red);
}

TEST(Renderer, JoinsNeighboursOfOneMaterialAndKeepsTheOrder) {
    Texture* first = plainTexture(10, 10, {red, 255});
    Texture* second = plainTexture(10, 10, {green, 255});
    Node* root = Node::create();
    for (Texture* texture : {first, first, second, second, first}) {
        Sprite* sprite = Sprite::createWith(texture);
        // The number of children before this one is added puts the sprites at 50 to 54,
        // overlapping, so that their order can be seen.
        sprite->setPosition({static_cast<float>(50 + root->children().size()), 50});
        root->addChild(sprite);
    }
    const Picture picture = draw(root);
    // One call for each run of the same texture: two, two and one. Joining the fifth sprite with
    // the first two would save a call but put it below the green ones.
    EXPECT_EQ(renderer().drawCalls(), 3);
    EXPECT_EQ(picture.at(47, 50), green);  // of the two at 52 and 53, over those at 50 and 51
    EXPECT_EQ(picture.at(52, 50), red);    // the last one, at 54
}

TEST(Renderer, DrawsAWholePictureAtAPoint) {
    class Frame : public Node {
      public:
        void draw(Renderer& renderer, const Affine& world) override {
            // The point is in the node's own units: 30 + 2 * 10 = 50 and 30 + 2 * 20 = 70. The
            // picture, doubled to 40, covers 50 to 90 and 70 to 110.
            renderer.draw(picture, {10, 20}, world);
            // No texture has to mean no drawing, without disturbing the picture before it.
            renderer.draw(nullptr, {}, world);
        }
        Ref<Texture> picture = test::fourColours(20);
    };
    Frame* node = make<Frame>();
    node->setPosition({30, 30});
    node->setScale(2);
    const Picture picture = draw(node);
    EXPECT_EQ(picture.at(52, 72), blue);
    EXPECT_EQ(picture.at(88, 108), green);
    EXPECT_EQ(picture.at(48, 72), black);
}

}  // namespace
}  // namespace engine
