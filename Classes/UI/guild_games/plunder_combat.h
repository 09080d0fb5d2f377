#pragma once
// The report of a raid: five rounds, one below the other. Each begins with a badge on its row, is then
// watched as a fight, and leaves its marks. At the end stands what was gained, and the way back to the next
// raid.

#include "Classes/proto/Gang.pb.h"
#include "engine/anim/animation.h"
#include "engine/scene/layer.h"

class PVPReplay;
class QXButton;

void watchPlunder(const GangGrabResAck& report);

// Whoever attacked has won that round.
bool isWon(const GangGrabReplay& round);
// The fight of a round, if there is one that can be watched.
bool fightOf(const GangGrabReplay& round, PVPReplay& fight);

class GuildCombatLayer : public engine::Layer, private engine::AnimationListener {
  public:
    static constexpr int rounds = 5;
    static GuildCombatLayer* create(const GangGrabResAck& report) {
        return engine::make<GuildCombatLayer>(report);
    }
    using Layer::init;
    bool init(const GangGrabResAck& report);
    void update(float seconds) override;

    enum GameStep { beforeStart, opening, fighting, result };
    GameStep step() const { return step_; }
    int round() const { return round_; }

  private:
    enum Phase { badge, replay, marks };
    void addSide(int row, bool attacks);
    void changeGameStep(GameStep step);
    void begin(Phase phase);
    void playRoundPVP();
    void playRoundResult();
    void addMark(bool attacks, bool won);
    void showResult();
    void onSectionEnd(int, const std::string&) override { changeGameStep(fighting); }

    GangGrabResAck report_;
    GameStep step_ = beforeStart;
    Phase phase_ = badge;
    int round_ = 0;
    float inPhase_ = 0;
    engine::Animation* opening_ = nullptr;
    engine::Node* badge_ = nullptr;
    QXButton* close_ = nullptr;
};
