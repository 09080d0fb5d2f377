#pragma once
// The player's orders, drawn on the map: under the figures the ways of his squads, above them where they
// will end, and what he is pointing at.

#include <optional>

#include "Classes/battle/rules/battle.h"
#include "engine/render/sprite.h"

class GroundNode : public engine::Node {
  public:
    static GroundNode* create(const Battle& battle) { return engine::make<GroundNode>(battle); }
    bool init(const Battle& battle);
    void draw(engine::Renderer& renderer, const engine::Affine& world) override;

  private:
    const Battle* battle_ = nullptr;  // goes after everything that shows it
    engine::Ref<engine::Texture> dot_;
};

class SkyNode : public engine::Node {
  public:
    enum SKYTYPE {
        SKY_NONE,
        SKY_BLOCKED,  // nobody can walk there
        SKY_GROUND,
        SKY_ENEMY,
        SKY_OWN_BUILDING,
        SKY_SKILL,
        SKY_NO_SKILL  // it cannot be cast there
    };
    static SkyNode* create(const Battle& battle) { return engine::make<SkyNode>(battle); }
    bool init(const Battle& battle);

    // Where the chosen squads would go: a type up to SKY_OWN_BUILDING.
    void showSquadPath(Vec2 point, SKYTYPE type);
    // The area of a skill, lent by whoever aims it.
    void showSkillPosition(Vec2 point, SKYTYPE type, engine::Sprite* area);
    // Squads in it will be chosen; in the points of the map.
    void showSelection(std::optional<engine::Rect> box) { selection_ = box; }
    void draw(engine::Renderer& renderer, const engine::Affine& world) override;

  private:
    engine::Sprite* addMark(const char* folder, const char* prefix, int frames);

    const Battle* battle_ = nullptr;  // goes after everything that shows it
    SKYTYPE type_ = SKY_NONE;
    Vec2 point_;
    std::optional<engine::Rect> selection_;
    engine::Sprite *ring_ = nullptr, *fight_ = nullptr, *garden_ = nullptr;
    engine::Ref<engine::Sprite> skill_;
    engine::Ref<engine::Texture> flag_;
};
