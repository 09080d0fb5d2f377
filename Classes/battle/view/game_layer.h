#pragma once
// The battle as it is seen and heard. It lets the fight run and shows what happened after each frame; what
// others want of the battle goes on to the rules.
//   game_layer.cpp (how it comes and goes, a frame), game_layer_events.cpp (what is told of the field),
//   camera.cpp

#include <random>
#include <unordered_map>

#include "Classes/battle/rules/battle.h"
#include "Classes/guide/qx2_guide_layer.h"
#include "engine/anim/animation.h"
#include "engine/scene/layer.h"

class BuildingView;
class FieldView;
class GroundNode;
class MapPicture;
class SkyNode;
class SquadView;

class GameLayer : public engine::Layer,
                  public BattleEvents,
                  public engine::AnimationListener,
                  public QX2GuideDelegate {
  public:
    // Of the stage that GameGlobal holds. Null when nobody can fight on it.
    static GameLayer* CreateWithLevel() { return engine::make<GameLayer>(); }
    GameLayer();
    ~GameLayer() override;
    bool init() override;

    Battle& battle() const { return *battle_; }
    // What the stage's script asked for is there. Until then nothing moves.
    void loadOK();
    void pauseGame() { battle_->pauseGame(); }
    void resumeGame() { battle_->resumeGame(); }
    // Not while somebody speaks.
    void pauseForGuide(bool pause) override;

    // Whatever is told in words and numbers at the edge of the screen. It hears what this layer hears; it
    // must be taken away before it ends.
    void setQXHud(BattleEvents* hud);

    // The field: its points are those of the rules.
    engine::Node* getMapNode() const { return map_; }
    SkyNode* getSkyNode() const { return sky_; }
    SquadView* viewOf(const Squad& squad) const;
    BuildingView* viewOf(const Building& building) const;

    // Camera.
    PROPERTY(bool, MapMoveFlag, true)
    void moveMap(float dx, float dy);
    void setShakeMap();
    // Around a point of the window; 1: as it was.
    void zoom(Vec2 around, float scale, float seconds);

    void onEnter() override;
    void onLeave() override;
    void update(float seconds) override;

    void squadCame(Squad& squad) override;
    void squadChanged(Squad& squad, int hitPoints) override;
    void squadGone(Squad& squad) override;
    void buildingCame(Building& building) override;
    void buildingGone(Building& building) override;
    void chestCame(MapChest& chest) override;
    void chestOpened(MapChest& chest) override;
    void chestFinished(MapChest& chest) override;
    void chestGone(MapChest& chest) override;
    void unitHurt(Soldier& soldier, const HurtNumber& number) override;
    void unitFell(Soldier& soldier, int effect) override;
    void unitEffect(Soldier& soldier, UnitEffect effect) override;
    void missileFlies(Soldier& soldier, Missile missile, Vec2 from, Vec2 to) override;
    void stoneLanded(Vec2 at) override;
    void skillCame(SkillLogic& skill) override;
    void skillBegins(SkillLogic& skill) override;
    void skillEnds(SkillLogic& skill) override;
    void skillStrikes(SkillLogic& skill, Vec2 at, float after) override;
    void somethingHappened(Vec2 where) override;
    void fieldShakes() override { setShakeMap(); }
    void squadSpeaks(Squad& squad, const std::string& text, float seconds) override;
    void buildingHurt(Building& building, const HurtNumber& number) override;
    void ownerChanged(Building& building) override;
    void recruited(Building& building) override;
    void repairing(Building& building, bool running) override;
    void built(Building& building) override;
    void heroTalks(const std::string& text, const std::string& image, int side) override;
    void heroTalkEnded() override;
    void sound(VOL_TYPE type, bool loop) override;
    void soundEnds(VOL_TYPE type) override;
    void voice(const std::string& file) override;
    void notice(const char* name) override { hud_->notice(name); }
    void tutorial(const char* event) override { hud_->tutorial(event); }
    bool isLesson() const override;
    void newSoldiers(SoldierModel& soldier) override { hud_->newSoldiers(soldier); }
    void screenText(const std::string& text, int line) override { hud_->screenText(text, line); }
    void timeLeft(int seconds) override { hud_->timeLeft(seconds); }
    void paused(bool paused) override;
    void stateChanged(BattleState state) override;
    // Of the opening.
    void onSectionEnd(int id, const std::string& section) override;

  private:
    template <class View>
    View* find(const engine::Object& thing) const;
    void add(const engine::Object& thing, FieldView* view);
    void remove(const engine::Object& thing);
    void composeMap();
    void createCloud(float seconds);
    void playOpening(int part);
    static constexpr int talkZ = 7;
    void playMusic();
    void halt(bool halted);

    // The views go before the battle that they look at.
    engine::Ref<Battle> battle_;
    std::unordered_map<const engine::Object*, engine::Ref<FieldView>> views_;
    BattleEvents* hud_;
    engine::Node* map_ = nullptr;
    MapPicture* ground_ = nullptr;
    SkyNode* sky_ = nullptr;
    engine::Node* talk_ = nullptr;
    float cloudTime_ = 5;
    bool ready_ = false;
    std::minstd_rand dice_;  // for what only decorates: the fight's own dice are counted
};
