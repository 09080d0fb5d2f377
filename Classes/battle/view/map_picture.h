#pragma once
// The ground of a battle: the whole map in the enemy's colours, and over it in the player's own wherever one
// of his cities stands. Put together when it is next drawn, once for all changes until then.

#include <string>
#include <vector>

#include "engine/render/canvas.h"
#include "engine/render/loading.h"
#include "engine/scene/node.h"

class MapPicture : public engine::Node {
  public:
    // The pictures lie beside the map file and are named after it.
    static MapPicture* create(const std::string& mapFile) { return engine::make<MapPicture>(mapFile); }
    bool init(const std::string& mapFile);
    // All that it may be made of.
    static engine::PictureList pictures(const std::string& mapFile);

    // The cities of the player, by their map ids.
    void mapChange(std::vector<int> cities);
    void setGrey() { grey_ = true; }

    void draw(engine::Renderer& renderer, const engine::Affine& world) override;

  private:
    void compose(engine::Renderer& renderer);
    void findWater();

    std::string name_;  // of each picture, with its folder
    std::vector<int> cities_;
    engine::Ref<engine::Canvas> canvas_;
    std::vector<engine::Rect> dry_, wet_;
    bool stale_ = false, grey_ = false;
};
