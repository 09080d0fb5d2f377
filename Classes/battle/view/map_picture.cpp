/*
 * Composes the ground in a canvas and draws it from there, so that blending two maps costs nothing
 * in ordinary frames. mapChange marks the canvas as stale, and the next draw calls compose before
 * it shows anything. The first composition also sorts the ground into rectangles with and without
 * water, which draw then gives to different shaders. The full maps are dropped after each
 * composition and loaded again for the next.
 */
#include "Classes/battle/view/map_picture.h"

#include <algorithm>
#include <cstdio>

#include "Classes/util/paths.h"
#include "engine/io/files.h"
#include "engine/render/shader.h"

using namespace engine;

namespace {

constexpr char whole[] = "_under.jpg", players[] = "_up.jpg";

std::string nameOf(const std::string& mapFile) {
    std::string name;
    const std::string folder = getPathFromFile(mapFile, name);
    return folder + name;
}

// City 3 of a map gives "_mask_03.png" after the map's name.
std::string maskOf(const std::string& name, int city) {
    char end[24];
    std::snprintf(end, sizeof(end), "_mask_%02d.png", city);
    return name + end;
}

PictureList picturesOf(const std::string& name, const std::vector<int>& cities) {
    PictureList list;
    list.pictures = {name + whole, name + players};
    for (const int city : cities) list.masks.push_back(maskOf(name, city));
    return list;
}

// Over the whole canvas, upright.
void cover(Renderer& renderer, const Texture* picture, Size size, Blend blend) {
    const Quad quad{{{0, 0, {}, 0, 1},
                     {size.width, 0, {}, 1, 1},
                     {0, size.height, {}, 0, 0},
                     {size.width, size.height, {}, 1, 0}}};
    if (picture) renderer.draw({picture, nullptr, blend}, &quad, 1);
}

// Of the cells in which the shader moves water, and of the others.
constexpr int cell = 32;

bool isWet(const Image& image, int left, int top) {
    // Every second pixel in both directions is tested, at most 256 in a cell. Green and blue must
    // both exceed red by more than 10: (80, 95, 120) counts with 15, (100, 120, 105) with 5 does
    // not. The third hit settles it.
    constexpr int step = 2, leastPixels = 3, leastBlue = 10;  // as the shader tells water
    int found = 0;
    for (int y = top; y < std::min(top + cell, image.height); y += step)
        for (int x = left; x < std::min(left + cell, image.width); x += step) {
            const uint8_t* pixel = &image.rgba[(static_cast<size_t>(y) * image.width + x) * 4];
            if (std::min(pixel[1], pixel[2]) - pixel[0] > leastBlue && ++found >= leastPixels) return true;
        }
    return false;
}

}  // namespace

bool MapPicture::init(const std::string& mapFile) {
    name_ = nameOf(mapFile);
    // The player's map sets the size; the other map and the masks are stretched to it by cover.
    setContentSize(textures().pictureSize(name_ + players));
    return true;
}

PictureList MapPicture::pictures(const std::string& mapFile) {
    constexpr int mostCities = 10;
    const std::string name = nameOf(mapFile);
    std::vector<int> cities;
    // Numbers without a mask are passed over, not taken as the end, so a map may have cities 1, 2
    // and 5.
    for (int city = 1; city <= mostCities; ++city)
        if (files().exists(maskOf(name, city))) cities.push_back(city);
    return picturesOf(name, cities);
}

void MapPicture::mapChange(std::vector<int> cities) {
    cities_ = std::move(cities);
    // After the first composition the maps are gone from the cache, so they are loaded beside the
    // game, and the old ground stays in view until then. Before it there is nothing to show, and
    // the next draw composes at once.
    if (canvas_)
        loadAhead(this, picturesOf(name_, cities_), [this] { stale_ = true; });
    else
        stale_ = true;
}

void MapPicture::compose(Renderer& renderer) {
    // Cleared before anything can fail: without a canvas, compose is not tried again each frame
    // but after the next mapChange.
    stale_ = false;
    const Size size = contentSize();
    if (!canvas_) canvas_ = Canvas::create(size);
    if (!canvas_) return;
    // The masks leave in the canvas how much of each place is the player's; the two maps share it so.
    const Texture* up = textures().load(name_ + players);
    const Texture* under = textures().load(name_ + whole);
    canvas_->begin();
    canvas_->clear();
    for (const int city : cities_)
        cover(renderer, textures().load(maskOf(name_, city), TextureKind::alphaOnly), size,
              {BlendFactor::one, BlendFactor::one});
    // The order matters. The masks have left a share in the alpha, say 0.25. The player's map
    // replaces the colour with a quarter of itself and, being an opaque JPEG, keeps the 0.25. The
    // other map then adds three quarters of itself, and the alpha ends at 1.
    cover(renderer, up, size, {BlendFactor::destinationAlpha, BlendFactor::zero});
    cover(renderer, under, size, {BlendFactor::oneMinusDestinationAlpha, BlendFactor::one});
    renderer.flush();
    // Reads the canvas back, so it has to come after the flush and before the end. It is done
    // once; later changes of cities keep the same rectangles.
    if (dry_.empty() && wet_.empty()) findWater();
    canvas_->end();
    textures().drop(name_ + players);
    textures().drop(name_ + whole);
}

void MapPicture::findWater() {
    const Image image =
        readPixels(static_cast<int>(contentSize().width), static_cast<int>(contentSize().height));
    for (int top = 0; top < image.height; top += cell) {
        const int height = std::min(cell, image.height - top);
        bool last = false;
        int begin = 0;
        // Closes the run of equal cells that ends here. Cells dry, wet, wet, dry in a width of 128
        // give dry 0 to 32, wet 32 to 96 and dry 96 to 128. A row that begins wet calls it with 0
        // first, which adds nothing.
        const auto finish = [&](int end) {
            if (end > begin)
                (last ? wet_ : dry_)
                    .emplace_back(static_cast<float>(begin), static_cast<float>(image.height - top - height),
                                  static_cast<float>(end - begin), static_cast<float>(height));
            begin = end;
        };
        for (int left = 0; left < image.width; left += cell) {
            const bool wet = isWet(image, left, top);
            if (wet != last) finish(left);
            last = wet;
        }
        finish(image.width);
    }
}

void MapPicture::draw(Renderer& renderer, const Affine& world) {
    if (stale_) compose(renderer);
    if (!canvas_) return;
    const Size size = contentSize();
    const auto drawParts = [&](const std::vector<Rect>& parts, const char* shader) {
        const Material material = {canvas_->texture(),
                                   shader ? shaders().find(shader) : nullptr,
                                   {BlendFactor::one, BlendFactor::zero}};
        for (const Rect& part : parts) {
            Quad quad;
            for (int i = 0; i < 4; ++i) {
                // Corners go bottom left, bottom right, top left, top right, as in cover. The v
                // coordinate grows with y here, while cover turns it round for pictures from
                // files.
                const Vec2 corner = {i % 2 ? part.right() : part.left(), i / 2 ? part.top() : part.bottom()};
                const Vec2 at = world.apply(corner);
                quad.corners[i] = {at.x, at.y, {}, corner.x / size.width, corner.y / size.height};
            }
            renderer.draw(material, &quad, 1);
        }
    };
    constexpr char grey[] = "QXShader_GreyColor";
    drawParts(dry_, grey_ ? grey : nullptr);
    drawParts(wet_, grey_ ? grey : "QXShader_WaterFlow");
}
