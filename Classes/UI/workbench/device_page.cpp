// Sound, the message box, and a map read as data.

#include "Classes/UI/workbench/pages.h"
#include "engine/app/message_box.h"
#include "engine/audio/audio.h"
#include "engine/map/tile_map.h"
#include "engine/render/shapes.h"

using namespace engine;

namespace workbench {
namespace {

// Draws the cells that can be walked on.
class MapPicture : public Node {
  public:
    static MapPicture* create() { return make<MapPicture>(); }
    // Fails when the map cannot be loaded, so draw() may use map_ without a test. devicePage()
    // checks the result of create() before it places the picture.
    bool init() override {
        map_ = TileMap::create("map/sample.tmx");
        return map_;
    }
    // Paints one square of side 30 for each cell, in one colour where the layer has a tile and in
    // another where it has none. If the map has no layer of that name, path is null, the loop ends
    // at once and nothing is drawn.
    void draw(Renderer& renderer, const Affine& world) override {
        constexpr float side = 30;
        const TileLayer* path = map_->layer("path");
        Shapes shapes(renderer, world);
        for (int row = 0; path && row < map_->rows(); ++row) {
            for (int column = 0; column < map_->columns(); ++column) {
                const ColourA colour =
                    path->tile({column, row}) ? ColourA{200, 170, 110, 255} : ColourA{60, 80, 60, 255};
                const float x = side * static_cast<float>(column);
                // Map rows count from the top but y grows upwards, so the order is turned round:
                // of 10 rows, row 0 lies at y 270 and row 9 at y 0.
                const float y = side * static_cast<float>(map_->rows() - 1 - row);
                shapes.fillRect({x, y, side, side}, colour);
            }
        }
    }

  private:
    // Holds the map for as long as the picture lives, since it is read again at each draw().
    Ref<TileMap> map_;
};

}  // namespace

Node* devicePage() {
    Node* page = Node::create();
    addButton(page, "Effect", {140, 640}, [] { audio().playEffect("vol/press.mp3"); });
    addButton(page, "Music", {340, 640}, [] { audio().playMusic("vol/LOADING_MUSIC.mp3", true); });
    addButton(page, "Silence", {540, 640}, [] { audio().stopMusic(); });
    addButton(page, "Message", {140, 540}, [] { showMessageBox("A tap closes it.", "Message"); });
    if (MapPicture* map = MapPicture::create()) put(page, map, {60, 200});
    addCaption(page, "a battle map's paths", {180, 180});
    return page;
}

}  // namespace workbench
