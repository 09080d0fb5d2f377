// Sprites, shaders, stretched panels, bars, masks, canvases and lines.

#include "Classes/UI/workbench/pages.h"
#include "engine/render/canvas.h"
#include "engine/render/clip.h"
#include "engine/render/nine_slice.h"
#include "engine/render/progress_bar.h"
#include "engine/render/shader.h"
#include "engine/render/shapes.h"

using namespace engine;

namespace workbench {
namespace {

constexpr const char* portrait = "sample/portrait_1.png";

// The functions capture nothing, so they fit a plain pointer and the table can be constexpr.
struct Look {
    const char* name;
    void (*apply)(Sprite*);
};

constexpr Look looks[] = {
    {"as it is", [](Sprite*) {}},
    {"flipped", [](Sprite* s) { s->setFlipX(true); }},
    {"tinted",
     [](Sprite* s) {
         s->setColour({255, 140, 120});
     }},
    {"half clear", [](Sprite* s) { s->setOpacity(128); }},
    {"grey", [](Sprite* s) { s->setShader(shaders().find("QXShader_GreyColor")); }},
};

void addLooks(Node* page) {
    for (size_t i = 0; i < std::size(looks); ++i) {
        // Five columns at 100, 255, 410, 565 and 720, inside the page's width of 824. A sixth
        // would stand at 875, outside it.
        const float x = 100 + 155 * static_cast<float>(i);
        // put returns the sprite it has added, so each look is applied to a sprite that is already
        // on the page.
        looks[i].apply(put(page, Sprite::create(portrait), {x, 660}));
        addCaption(page, looks[i].name, {x, 580});
    }
}

void addPanels(Node* page) {
    constexpr Size sizes[] = {{90, 90}, {170, 90}, {110, 150}};
    // The left edge of the next panel. With 20 between them the panels start at 40, 150 and 340,
    // and the last ends at 450.
    float x = 40;
    for (const Size size : sizes) {
        NineSlice* panel = NineSlice::create("ui/public/sgyellow.png");
        panel->setContentSize(size);
        // Hung from the upper left corner, so that the tops line up at 545 whatever the height.
        // The tallest reaches down to 395, just above the caption.
        panel->setAnchor({0, 1});
        put(page, panel, {x, 545});
        x += size.width + 20;
    }
    addCaption(page, "one panel, stretched", {250, 375});
}

void addPictureBars(Node* page) {
    ProgressBar* bar = ProgressBar::create(Sprite::create("ui/loading/loading.png"));
    bar->fillFromLeft();
    bar->setPercentage(65);
    put(page, bar, {650, 520});
    // No fill direction is set here, so this bar shows how a new ProgressBar fills by itself.
    ProgressBar* clockwise = ProgressBar::create(Sprite::create("sample/icon_shield.png"));
    clockwise->setPercentage(70);
    put(page, clockwise, {580, 440});
    addCaption(page, "65 % and 70 %", {640, 375});
}

void addMask(Node* page) {
    MaskNode* mask = MaskNode::create(Sprite::create("sample/icon_gem.png"));
    // Inverted, the gem cuts its shape out of the cover; otherwise the cover would show only
    // inside the gem.
    mask->setInverted(true);
    mask->setAlphaThreshold(0.05f);
    ColourLayer* cover = ColourLayer::create({90, 120, 200, 230}, {150, 150});
    // Half of 150 each way, which brings the middle of the cover to the mask's origin.
    cover->setPosition({-75, -75});
    mask->addChild(cover);
    put(page, mask, {110, 260});
    addCaption(page, "hole in a cover", {110, 165});
}

void addCanvas(Node* page) {
    // The sprite never gets a parent, so this Ref is what keeps it alive while it is drawn. It can
    // go at the end of the function, because the page shows the canvas's texture and not the
    // sprite.
    const Ref<Sprite> drawn = Sprite::create("sample/portrait_2.png");
    drawn->setPosition({64, 64});
    Canvas* canvas = Canvas::create({128, 128});
    canvas->begin();
    // Drawn by hand between begin and end, which is what sends it to the canvas. Its position,
    // {64, 64}, is the middle of the 128 square.
    drawn->visit(renderer(), {});
    canvas->end();
    put(page, Sprite::createWith(canvas->texture()), {310, 260});
    addCaption(page, "a canvas, as it is", {310, 165});
}

// Draws its shapes afresh on each call of draw, in its own coordinates, which world carries to
// where the node stands. The frame is 220 wide, so at x = 480 its middle is 590, where
// picturesPage puts the caption.
class DrawnLines : public Node {
  public:
    static DrawnLines* create() { return make<DrawnLines>(); }
    void draw(Renderer& renderer, const Affine& world) override {
        Shapes shapes(renderer, world);
        shapes.rect({0, 0, 220, 150}, {{0, 255, 255, 255}, 4});
        // The middle point only pulls the curve: its top is at 10 / 4 + 240 / 2 + 10 / 4 = 125,
        // within the frame's 150.
        shapes.bezier({10, 10}, {110, 240}, {210, 10}, {{255, 200, 80, 255}, 2});
        shapes.fillPolygon({{80, 30}, {140, 30}, {110, 80}}, {220, 70, 60, 200});
    }
};

}  // namespace

Node* picturesPage() {
    Node* page = Node::create();
    addLooks(page);
    addPanels(page);
    addPictureBars(page);
    addMask(page);
    addCanvas(page);
    put(page, DrawnLines::create(), {480, 190});
    addCaption(page, "lines and shapes", {590, 165});
    return page;
}

}  // namespace workbench
