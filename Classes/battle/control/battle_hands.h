#pragma once
// What fingers do on the field: one finger chooses squads and sends them, taps buildings or casts the chosen
// skill; two move the map.

#include "Classes/battle/rules/battle.h"
#include "Classes/battle/view/overlays.h"
#include "engine/scene/layer.h"
#include "engine/ui/listener.h"

class GameLayer;

class BattleHands : public engine::Layer {
  public:
    class Watcher {
      public:
        virtual ~Watcher() = default;
        virtual void fieldTouched() = 0;
        virtual void buildingTapped(Building&) = 0;
        virtual void skillChosen() = 0;
        virtual void skillCast(SkillModel&) = 0;
    };
    static BattleHands* create(GameLayer& field) { return engine::make<BattleHands>(field); }
    BattleHands();
    ~BattleHands() override;
    bool init(GameLayer& field);
    void setWatcher(Watcher* watcher) { watcher_ = watcher; }

    // The next tap on the field casts it. Null: none.
    void setSkill(SkillModel* skill);
    SkillModel* skill() const { return skill_; }
    // Shows what it would reach. Points are in the window.
    void aimSkill(Vec2 point);
    void hideAim();
    // Casts the chosen skill, or says why not; none is chosen then.
    void doSkill(Vec2 point);

    // Null where there is none; of several the one in front.
    Squad* isWorldPointInSquadIcon(Vec2 point, OWNER owner, bool enlarged) const;
    Squad* isMapPointInSquadArea(Vec2 point, OWNER owner) const;
    Building* isWorldPointInBuilding(Vec2 point) const;
    bool selectSquadInWorldRect(const engine::Rect& rect);
    void unSelectAllSquads();
    std::vector<Squad*> getSelectedSquads() const;

    void touchesBegan(const std::vector<engine::Ref<engine::Touch>>& touches) override;
    void touchesMoved(const std::vector<engine::Ref<engine::Touch>>& touches) override;
    void touchesEnded(const std::vector<engine::Ref<engine::Touch>>& touches) override;
    void touchesCancelled(const std::vector<engine::Ref<engine::Touch>>& touches) override {
        touchesEnded(touches);
    }

  private:
    // What the finger on the field is about.
    enum class Gesture { none, tap, squads, box, skill };
    struct Aim {
        Vec2 point;
        SkyNode::SKYTYPE type;
    };

    Battle& battle() const;
    Vec2 toMap(Vec2 window) const;
    Aim aimAt(Vec2 point) const;
    void begin(Vec2 finger);
    void pan(Vec2 by);
    void dragSquads(Vec2 finger);
    void drawBox(const engine::Touch& touch);
    void dropSquads(Vec2 finger);
    void tapField(Vec2 finger);
    void send(Vec2 aim);
    void press(Building* building);
    void endGesture();
    void refuse(Vec2 finger, const char* nameOfText);

    engine::Ref<GameLayer> field_;
    engine::Listener<Watcher> watcher_;
    engine::Ref<SkillModel> skill_;
    engine::Ref<engine::Sprite> area_;  // that the skill works on
    engine::Ref<Building> pressed_;
    Gesture gesture_ = Gesture::none;
    int fingers_ = 0;
    Vec2 start_;
    bool boxed_ = false;  // squads have been chosen with the box
};
