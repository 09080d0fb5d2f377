#pragma once
// The map of the world war. Each of its areas has battles of its own, which need no leave from the servers.

#include <string>
#include <vector>

#include "engine/map/tile_map.h"
#include "engine/render/sprite.h"
#include "engine/scene/layer.h"

class QXWorldWarLayer : public engine::Layer {
  public:
    static constexpr int areas = 11;

    // Opens that area at once, from 1; 0: none. Null without the map.
    static QXWorldWarLayer* create(int area) { return engine::make<QXWorldWarLayer>(area); }
    using Layer::init;
    bool init(int area);

    // The area under a point, from 1; 0: none.
    int clickArea(engine::Vec2 point) const;
    void enterMap(int area);

    bool touchBegan(engine::Touch* touch) override;
    void touchMoved(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;
    void touchCancelled(engine::Touch* touch) override;

  private:
    void addAreas();
    void highlight(int area);

    engine::Ref<engine::TileMap> map_;       // who owns which piece of the land
    std::vector<engine::Sprite*> pictures_;  // by area, from 0; null: has none
};
