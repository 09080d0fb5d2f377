#pragma once
// A chest, and what comes out of it.

#include "Classes/battle/rules/map_chest.h"
#include "Classes/battle/view/field_view.h"

namespace engine {
class Animation;
class Sprite;
}  // namespace engine

class ChestView : public FieldView {
  public:
    static ChestView* create(MapChest& chest) { return engine::make<ChestView>(chest); }
    bool init(MapChest& chest);
    void follow(float) override {}

    void open();
    // Food and mana fly to where the player's stores stand.
    void finish();

  private:
    engine::Ref<MapChest> chest_;
    engine::Animation* figure_ = nullptr;
    engine::Sprite* content_ = nullptr;
};
