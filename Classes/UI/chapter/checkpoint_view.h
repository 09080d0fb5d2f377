#pragma once
// One stage before the battle: who waits there, what can be won, and a board for each difficulty from which
// the battle begins. Skill dungeons use it too.

#include "Classes/UI/components/qx_block_touch_layer.h"
#include "Classes/model/point_model.h"

class ActorPassIDAck;
class ObjectPropUpdate;
class SkillInstanceResetAck;

class CheckpointView : public QXBlockTouchLayer {
  public:
    // Null without a stage.
    static CheckpointView* create(PointModel* stage) { return engine::make<CheckpointView>(stage); }
    using QXBlockTouchLayer::init;
    bool init(PointModel* stage);

    // Shows a difficulty, from 0, which battle and sweep will have.
    void updateInfo(int difficulty);

    void fight(int difficulty);
    void saodang(int difficulty);  // sweeps
    void reset();                  // one more attempt at a skill dungeon
    void buzhen();                 // the line-up
    void close() { removeFromParent(); }

  private:
    void addHead();
    void addBoards();
    struct BoardPlan;
    static const BoardPlan narrowBoard, wideBoard;
    void addBoard(int difficulty, const std::string& picture, engine::Vec2 at, const BoardPlan& plan);
    void showCost();
    void showTroops(int difficulty);
    void showSpoils();
    void addFightButtons(engine::Node* board, int difficulty, engine::Vec2 fightAt, engine::Vec2 otherAt);

    void leaveGiven(const ActorPassIDAck& answer);
    void confirmReset(int price);
    void attemptGiven(const SkillInstanceResetAck& answer);
    void playerChanged(const ObjectPropUpdate&);

    bool isHero() const;
    bool isSkillDungeon() const;

    engine::Ref<PointModel> stage_;
    engine::Node *panel_ = nullptr, *info_ = nullptr;
    bool waits_ = false;  // for leave to fight
};
