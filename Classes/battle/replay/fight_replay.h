#pragma once
// A fight that the servers have decided, played again from its record, without pictures:
//   FightReplay fight(record);
//   fight.startRun();
//   while (!fight.isOver()) fight.step();

#include <array>
#include <string>
#include <vector>

#include "Classes/battle/replay/qx_pvp_entity.h"
#include "Classes/battle/rules/voice_queue.h"
#include "Classes/proto/Pvp.pb.h"
#include "Classes/util/vol_type.h"

// What can be seen and heard of it.
struct ReplayEvents {
    virtual ~ReplayEvents() = default;
    virtual void swung(QXPVPEntity&, SoldierSwfState /*how*/) {}
    virtual void hit(QXPVPEntity& /*by*/, QXPVPEntity& /*whom*/, int /*damage*/) {}
    // The blow falls apart into numbers, each thrown `aside`.
    struct FlyingNumber {
        int value;
        float aside;
    };
    virtual void superHit(QXPVPEntity& /*whom*/, const std::vector<FlyingNumber>&) {}
    virtual void fell(QXPVPEntity&) {}
    virtual void spotlight(bool /*on*/) {}
    virtual void sound(VOL_TYPE) {}
    virtual void voice(const std::string& /*file*/) {}
    virtual void finished() {}
};

class FightReplay {
  public:
    enum RunState { ready, fighting, over, finished };
    enum VOL_PRIORITY { VOL_PRIORITY_DIE = 1, VOL_PRIORITY_WIN = 3, VOL_PRIORITY_SP = 4 };
    static constexpr float stepTime = 1.0f / 30;
    static constexpr int rows = 5, mostOfASide = 3 * rows;
    static constexpr engine::Size field = {1024, 768};

    // Sets up the fight and rolls its first dice.
    explicit FightReplay(const PVPReplay& record, ReplayEvents* events = nullptr);
    FightReplay(const FightReplay&) = delete;
    FightReplay& operator=(const FightReplay&) = delete;
    ~FightReplay();

    void startRun();
    // A frame has passed. Before the start everybody stands and waits.
    void update(float seconds);
    void step();
    void replayFinish();

    RunState state() const { return state_; }
    bool isOver() const { return state_ >= over; }
    float seconds() const { return elapsed_; }
    // Of the side's hit points, as its bar shows it.
    float hpPercent(PVPOWNER side) const { return sides_[side].percent; }
    const std::vector<engine::Ref<QXPVPEntity>>& getEntitys() const { return entities_; }
    const std::vector<QXPVPEntity*>& getSide(PVPOWNER side) const { return sides_[side].generals; }
    int alive(PVPOWNER side) const { return sides_[side].alive; }
    PVPOWNER winner() const { return winner_; }
    // He is behind, and has just grown stronger for it.
    bool isWinnerEnraged() const;
    // The content can switch off whatever helps the winner.
    bool isPlain() const { return plain_; }

    // Called by the generals.
    void hpChanged(PVPOWNER side) { sides_[side].hpChanged = true; }
    void generalDead(PVPOWNER side);
    void playHeroVol(int group, VOL_PRIORITY priority) { voices_.offer(group, priority); }
    void showSuperAttackCG();
    void closeSuperAttackCG();
    ReplayEvents& events() const { return *events_; }
    static int rand();

  private:
    struct Side {
        std::vector<QXPVPEntity*> generals;  // by place
        int alive = 0;
        float percent = 100;
        bool hpChanged = false;
    };
    void initSide(const CombatStatistics& record, PVPOWNER owner, bool wins);
    void runGenerals();
    void rest();
    bool refreshBars();
    void helpWinner();
    void giveUp();
    void replayOver();

    ReplayEvents* events_;
    bool plain_;
    std::vector<engine::Ref<QXPVPEntity>> entities_;  // all of the left side first
    std::array<Side, 2> sides_;
    PVPOWNER winner_ = PVP_DEFENDER;
    RunState state_ = ready;
    float accumulated_ = 0, elapsed_ = 0, sinceOver_ = 0, sinceRage_ = 1000;
    int spotlights_ = 0;
    VoiceQueue voices_{5};
};
