#pragma once
// A city or a plot on the map: whole, damaged or in ruins, with its life, its repairs and its recruits.

#include "Classes/battle/rules/building.h"
#include "Classes/battle/view/field_view.h"
#include "engine/anim/animation.h"

namespace engine {
class ProgressBar;
class Sprite;
}  // namespace engine

class BuildingView : public FieldView {
  public:
    static BuildingView* create(Building& building) { return engine::make<BuildingView>(building); }
    bool init(Building& building);

    void follow(float seconds) override;
    void setRepairing(bool repairing);
    void showRecruitEffect();
    // A camp or a well has been finished: what it brings.
    void showGain();
    // Where a tap means it.
    engine::Rect getRectInWorldSpace() const;
    // The icons of those inside stand side by side over the roof.
    static Vec2 placeInGarrison(const Building& building, const Squad& squad);

  private:
    void addLife();
    void placeLife();
    void colourLife();
    // The arrow that tells beginners where they can build.
    void addTip();

    engine::Ref<Building> building_;
    engine::Animation *figure_ = nullptr, *repair_ = nullptr;
    engine::ProgressBar* hp_ = nullptr;
    engine::Sprite *life_ = nullptr, *whole_ = nullptr, *ruined_ = nullptr, *tip_ = nullptr;
    OWNER shownOwner_ = OWNER_ENEMY;
    unsigned starts_ = 0;
    float shownTime_ = 0;
};
