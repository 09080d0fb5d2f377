#pragma once
// One figure of a squad: a soldier, or the general who leads it. He keeps his place in the squad until it
// fights; then he picks someone of the enemy squad, closes in and strikes.
//   soldier_targeting.cpp, soldier_movement.cpp, soldier_combat.cpp, soldier_kinds.cpp (what differs between
//   the arms), hero.cpp, soldier_states.cpp

#include <array>

#include "Classes/battle/rules/section_clock.h"
#include "Classes/battle/rules/state_machine.h"
#include "Classes/battle/rules/target_node.h"
#include "Classes/model/card_model.h"
#include "Classes/model/soldier_model.h"

class Battle;
class Soldier;
class Squad;

// The rows of the table "soldier" that fight in a way of their own.
namespace arms {
enum Id : int {
    swordsman = 1,
    spearman = 3,
    archer = 5,
    javelinThrower = 7,
    rider = 9,
    tiger = 11,
    catapult = 13,
    ram = 15,
    sage = 17,
    dancer = 19
};
}

// Where a figure looks.
enum SoldierDir { DIR_LEFT_UP, DIR_RIGHT_DOWN, DIR_LEFT_DOWN, DIR_RIGHT_UP };

class QXSoldierStateMechine : public QXStateMachine<Soldier> {
  public:
    using QXStateMachine::QXStateMachine;
    // Whoever is dying stays so until he has been healed entirely.
    void ChangeState(QXState<Soldier>* state) override;
};

struct SoldierStats {
    int damage, hp, range, speed, collideRadius;
    float attackInterval;
    int meleePenalty;
};

class Soldier : public TargetNode {
  public:
    // Scripts may set any number: what is none of these fights normally.
    enum FightState : int { fightsNormally = 1, takesNoDamage = 2, avoidedByHeroes = 3 };

    // Null, with a fault, for an unknown type. `modelId` is 0 for a general.
    static engine::Ref<Soldier> createSoldier(int modelId, Squad& squad, int type, SoldierDir dir,
                                              const SoldierStats& stats);
    // Once, when everything is known.
    void setUp(int modelId, SoldierDir dir, const SoldierStats& stats);
    // A general whose pictures were still on their way may have them now.
    void findFigure();

    Squad& squad() const { return squad_; }
    Battle& battle() const;
    int getSoldierID() const { return modelId_; }
    int type() const { return type_; }  // a SOLDIER_TYPE
    bool isHero() const { return type_ == SOLDIER_HERO; }
    bool isRemote() const;
    bool dying() const;
    QXSoldierStateMechine& states() { return states_; }

    // A logic step, and the second's tick of poison.
    void update(float seconds) override;
    void update1Second();
    // What goes on by itself, in the time of the pictures: flights, knock-backs, the figure.
    virtual void movePictures(float seconds);

    // Combat.
    int hp() const { return hp_; }
    int hpMax() const { return hpMax_; }
    void setHp(int hp) { hp_ = hp; }
    void setHpMax(int hp) { hpMax_ = hp; }
    int damage() const { return damage_; }
    int range() const { return range_; }
    PROPERTY(FightState, FightState, fightsNormally)
    PROPERTY(float, IncomingDamageFactor, 1)
    void fight(float seconds);
    virtual void attack(TargetNode& target) = 0;
    virtual float getDamageNum();
    // A strike from another; the amount is not above 0. True when he died of it.
    virtual bool suffer(int amount, Soldier* attacker, bool showNumber);
    bool changeHP(int amount, Soldier* attacker, bool showNumber);
    void revive();

    // Buffs that last for a time, in seconds.
    PROPERTY(float, BuffValueAttackTempPercent, 1)
    PROPERTY(float, BuffTimeAttackTempPercent, 0)
    PROPERTY(int, BuffValueAttackTemp, 0)
    PROPERTY(float, BuffTimeAttackTemp, 0)
    PROPERTY(float, BuffValueSpeedTempPercent, 1)
    PROPERTY(float, BuffTimeSpeedTempPercent, 0)
    PROPERTY(int, BuffValutSpeedTemp, 0)
    PROPERTY(float, BuffTimeSpeedTemp, 0)
    PROPERTY(float, BuffTimeNoAttack, 0)
    PROPERTY(int, BuffValuePoison, 0)  // each second, not above 0
    float getBuffTimeFreeze() const { return freezeTime_; }
    float getBuffTimePoison() const { return poisonTime_; }
    virtual void setBuffTimeFreeze(float seconds) { freezeTime_ = seconds; }
    virtual void setBuffTimePoison(float seconds) { poisonTime_ = seconds; }
    // A weaker bonus does not take the place of a stronger one; what weakens always counts.
    void resetBuffValueAttackTempPercent(float value, float seconds);

    // Targets: true when he has one.
    virtual bool updataTarget();
    virtual bool findTarget(bool force);

    // Movement. False from followSquad: he is in his place.
    bool followSquad(float seconds);
    void collideWithSquads(float seconds);
    virtual void pursuitTarget(float seconds);
    void dealForce(float seconds);
    void updatePosition();
    // Knocked back after the delay. False for those who stand firm.
    bool setShake(Vec2 by, float delay);
    void setFormation(Vec2 offset) { formation_ = offset; }
    void setVelocityFactor(float factor) { velocityFactor_ = factor; }
    void resetVelocity() { velocity_ = {}; }

    // What is seen of him.
    SoldierDir facing() const { return facing_; }
    void setDir(float dx, float dy);
    // A SoldierAnimState of a soldier, a SoldierSwfState of a general.
    const SectionClock& picture() const { return picture_; }
    bool visible() const { return visible_; }
    void setVisible(bool visible) { visible_ = visible; }
    float scale() const { return scale_; }
    void setScale(float scale) { scale_ = scale; }
    // 0 small, 1 big: which overlays fit him.
    int size() const { return size_; }
    virtual void playFightAnim();

  protected:
    Soldier(Squad& squad, int type, float massFactor, bool canBeKnockedBack);

    Soldier* targetSoldier() const;  // null when he aims at a building
    bool playPicture(int section) { return picture_.play(section, pictureLengths_[section]); }
    void separateFrom(Vec2 towards, float distance, float contact);
    bool moves() const;
    void hit(TargetNode& target, int amount);
    void approach(Vec2 towards, float distance, float reach);
    bool followsSquadsTarget(bool force);

    int damage_ = 0, range_ = 0, speed_ = 0;
    uint8_t strikes_ = 0;
    bool firstStrike_ = false, inRange_ = false, inMelee_ = false, moving_ = false;
    float attackInterval_ = 0, attackTimer_ = 0, meleeFactor_ = 1;
    Vec2 force_;

  private:
    friend class QXSoldierStateStand;
    friend class QXSoldierStateMove;
    friend class QXSoldierStateFight;
    friend class QXSoldierStateDie;
    bool runBuffs(float seconds);
    void showWalking(bool moved);
    bool feelContacts(Vec2& push) const;
    bool strikesWithWholeBody() const;
    Vec2 gameVelocity() const;
    float scoreOf(Soldier& candidate, int rangeOfSquad) const;
    void countDamage(int dealt) const;

    Squad& squad_;
    QXSoldierStateMechine states_;
    int type_, modelId_ = 0, number_, size_ = 0;
    int hp_ = 0, hpMax_ = 0;
    float massFactor_, velocityFactor_ = 1;
    bool canBeKnockedBack_, visible_ = true, showsDeath_ = false;
    float freezeTime_ = 0, poisonTime_ = 0, scale_ = 1;
    Vec2 velocity_, displacement_, formation_, rememberedPush_;
    int scans_ = 0;
    SoldierDir facing_ = DIR_RIGHT_DOWN;
    SectionClock picture_;
    std::array<float, 6> pictureLengths_;
    struct {
        Vec2 by;  // each second
        float delay = 0, left = 0;
    } shake_;
};

class Infantry : public Soldier {
  public:
    explicit Infantry(Squad& squad) : Soldier(squad, SOLDIER_INFANTRY, 0.6f, true) {}
    void attack(TargetNode& target) override;
    float getDamageNum() override;
    bool suffer(int amount, Soldier* attacker, bool showNumber) override;
};

class Archer : public Soldier {
  public:
    explicit Archer(Squad& squad) : Soldier(squad, SOLDIER_ARCHER, 0.6f, true) {}
    void attack(TargetNode& target) override;
};

class Cavalry : public Soldier {
  public:
    explicit Cavalry(Squad& squad) : Soldier(squad, SOLDIER_CAVALRY, 0.4f, false) {}
    void attack(TargetNode& target) override;
    float getDamageNum() override;
};

class Siege : public Soldier {
  public:
    explicit Siege(Squad& squad) : Soldier(squad, SOLDIER_SIEGE, 0.1f, false) {}
    void attack(TargetNode& target) override;
    float getDamageNum() override;
    bool suffer(int amount, Soldier* attacker, bool showNumber) override;
    void setBuffTimePoison(float) override {}
    void movePictures(float seconds) override;

  private:
    void crush(Vec2 centre, int amount);
    void stoneLands();
    Vec2 landing_;
    float stoneTime_ = 0;  // until it lands; 0: none is in the air
};

class Special : public Soldier {
  public:
    explicit Special(Squad& squad) : Soldier(squad, SOLDIER_SPECIAL, 0.6f, true) {}
    void attack(TargetNode& target) override;
};

class Hero : public Soldier {
  public:
    explicit Hero(Squad& squad) : Soldier(squad, SOLDIER_HERO, 0.2f, false) {}
    void attack(TargetNode& target) override;
    void setBuffTimeFreeze(float) override {}
    bool updataTarget() override;
    bool findTarget(bool force) override;
    void pursuitTarget(float seconds) override;
    void playFightAnim() override;

    // How many he strikes at once, and how much farther he reaches than his range. Out of bounds: ignored.
    void setAtkNum(int count);
    void setAtkSoldierRange(int range);

  private:
    static constexpr int mostVictims = 50;
    using Victims = std::array<Soldier*, mostVictims>;
    int findVictims(Soldier& target, Victims& victims);
    void triumph();

    int strikeWidth_ = 3, reachBonus_ = 0;
};
