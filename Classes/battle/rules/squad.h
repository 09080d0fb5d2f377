#pragma once
// A troop of soldiers, a general, or both, who move and fight as one.
//   squad.cpp (how it comes into being, morale, speech), squad_states.cpp, squad_targeting.cpp,
//   squad_movement.cpp, squad_combat.cpp

#include <array>
#include <string>
#include <vector>

#include "Classes/battle/rules/life_node.h"
#include "Classes/battle/rules/path_find.h"
#include "Classes/battle/rules/soldier.h"
#include "Classes/battle/rules/squad_data.h"
#include "Classes/battle/rules/state_machine.h"
#include "Classes/model/ai_hero.h"

class Building;
class MapChest;
class PVEEntityData;

class QXSquadStateMechine : public QXStateMachine<Squad> {
  public:
    using QXStateMachine::QXStateMachine;
    // Takes the soldiers along. Nobody comes back from dying.
    void ChangeState(QXState<Squad>* state) override;
};

// How the squad feels, shown above it.
enum SQUAD_SHIQI_ANIM_TYPE { MORALE_NONE, MORALE_FULL, MORALE_ADVANTAGE, MORALE_DISADVANTAGE, MORALE_BROKEN };
// What the squad does, shown above it.
enum StatusIconStatus {
    STATUS_NONE,
    STATUS_MOVING,
    STATUS_MELEE,
    STATUS_SHOOTING,
    STATUS_GARRISON,
    STATUS_REPAIRING,
    STATUS_SLEEPING
};

class Squad : public QXLifeNode {
  public:
    static constexpr int mostInSight = 9;

    // Joins the battle's squads; the battle holds it.
    static Squad* createSquad(Battle& battle, const SquadData& data, Vec2 position, SoldierDir dir);
    Squad(Battle& battle, const SquadData& data);
    ~Squad() override;

    int type() const { return type_; }  // a SOLDIER_TYPE
    int getSoldierId() const { return soldierId_; }
    CardModel* card() const { return card_; }
    const std::vector<engine::Ref<Soldier>>& soldiers() const { return soldiers_; }
    Soldier* hero() const { return hero_; }  // null without a general, and once his body is gone
    // The general last.
    template <class Visit>
    void forEachUnit(Visit visit) const {
        for (const auto& soldier : soldiers_) visit(*soldier);
        if (hero_) visit(*hero_);
    }
    PROPERTY(int, CardModelID, 0)
    PROPERTY(int, ScriptID, 0)  // by which the stage's script knows it; 0: not at all
    PROPERTY(int, DropID, 0)    // the chests that open when it falls
    // Without it, it neither fights nor is fought.
    bool getBattleFlag() const { return battleFlag_; }
    void setBattleFlag(bool fights);
    PROPERTY(bool, Mark, false)  // enemies find it only when it fights
    PROPERTY(bool, Monster, false)

    // One logic step, and the places of its figures after everyone's step.
    void logic(float seconds);
    void update_soldier_position();
    void movePictures(float seconds);

    // States.
    QXSquadStateMechine& states() { return states_; }
    bool isDead() const;  // all of its figures are dying
    bool isDying() const;
    bool isFight() const;
    bool isMoving() const;
    bool isInCity() const;
    bool isEnemy(OWNER owner) const;
    bool standsFor(OWNER owner) const;    // is theirs, and has not fallen
    void setOwner(OWNER owner) override;  // only a general alone changes sides
    Building* garrison() const { return garrison_; }
    void cityEnter(Building& building);

    // Strength.
    int getHp() const;
    int calculateHpMax();
    bool changeHP(int amount, QXLifeNode* source, bool showNumber) override;
    // A spell's damage (below 0) or help; shown above it.
    void suffer(int amount);
    void refreshHp() { hpChanged_ = true; }
    int hpPercent() const;
    float healRate() const { return 0.03f; }
    void setAttackPercent(float percent);
    void playMoraleAnim();
    void playFightAnimSfx();

    // Morale: 0 to 100.
    bool hasMorale() const { return hasMorale_; }
    int morale() const { return morale_; }
    void setMorale(int morale);
    void changeMorale(int by) { setMorale(morale_ + by); }
    void setAnimState(SQUAD_SHIQI_ANIM_TYPE badge);

    // Targets.
    int range() const { return range_; }
    int sight() const { return sight_; }
    void setSight(int sight);
    struct InSight {
        std::array<Squad*, mostInSight> squads;
        int count = 0;
        Squad* const* begin() const { return squads.data(); }
        Squad* const* end() const { return squads.data() + count; }
    };
    const InSight& getEnemySquadsInSight();
    bool updateTarget(float seconds);
    void updateSoldierTarget();
    void forceAddEnemyWhenIdle(Squad& enemy);
    void retargetSoon() { retargetDue_ = true; }
    void strikeBack(Squad& attacker);

    // Movement.
    // On the ground, though the squad may cut a corner.
    Vec2 getGamePosition() override;
    Vec2 aimPoint() const { return aimPoint_; }
    // It fights, and will go elsewhere afterwards.
    bool remembersOrder() const;
    // Not direct: to where it is on its way.
    void setAimPoint(Vec2 point, bool direct);
    // Prepares the way that startMove then takes. With keepPreview also for the player to see.
    bool attempMoveTo(Vec2 destination, bool keepPreview);
    bool startMove();
    const std::vector<Vec2>& preview() const { return preview_; }
    void forgetPreview() { preview_.clear(); }
    const std::vector<Vec2>& route() const { return route_; }
    bool pointOnSquad(Vec2 point) const;
    Vec2 heading() const { return heading_; }
    Vec2 getSide() const { return turned(heading_); }
    PROPERTY(float, BuffValueSpeedTempPercent, 1)
    PROPERTY(float, BuffTimeSpeedTempPercent, 0)
    PROPERTY(int, BuffValutSpeedTemp, 0)
    PROPERTY(float, BuffTimeSpeedTemp, 0)
    PROPERTY(float, BuffTimeFreeze, 0)

    // What is seen of it.
    Vec2 iconOffset() const { return iconOffset_; }  // of its icon, from its place
    SQUAD_SHIQI_ANIM_TYPE moraleBadge() const { return badge_; }
    StatusIconStatus status() const { return status_; }
    void setStatus(StatusIconStatus status) { status_ = status; }
    // Where it last left a city.
    Vec2 leftCityAt() const { return leftCityAt_; }

    void speak(const std::string& text, float seconds);
    void speak(HERO_SPEAK kind, float seconds);

    // For its states and figures.
    void releaseCard();
    void forgetHero();

  private:
    friend class QXSquadStateMechine;
    friend class QXSquadStateStand;
    friend class QXSquadStateMove;
    friend class QXSquadStateFight;
    friend class QXSquadStateCity;
    friend class QXSquadStateDie;

    void muster(const SquadData& data, SoldierDir dir);
    void leaveFight();
    void addSoldiers(const SquadData& data, SoldierDir dir, PVEEntityData* entry);
    void addHero(const SquadData& data, SoldierDir dir, PVEEntityData* entry);
    void placeAt(Vec2 position);
    void takeDamage(int amount, bool showNumber);
    void takeHealing(int amount, bool inBuilding);
    void runBuffs(float seconds);
    void runAuras();
    void recoverMorale(float seconds);
    void weighNumbers(float seconds);
    bool stand(bool inField);

    bool isInSightByLineDistanceSQ(Vec2 from, Vec2 to, int& distance) const;
    bool checkPathDistance(Vec2 from, Vec2 to, int limit) const;
    int getDistanceWithTargetByPath();
    bool passes(const Squad& hidden) const;
    bool search();
    void engageAtOnce();
    void engage();

    bool Move(float seconds);
    Vec2 Seek(Vec2 target) const;
    Vec2 ObstacleAvoidance() const;
    Vec2 getGameVelocity() const;
    void changeSpeed(float factor);
    void setHead(Vec2 direction);
    void resetVelocity();

    int type_, soldierId_ = 1;
    engine::Ref<CardModel> card_;
    std::vector<engine::Ref<Soldier>> soldiers_;
    engine::Ref<Soldier> hero_;
    QXSquadStateMechine states_;
    engine::Ref<Building> garrison_;
    int capacity_;
    float deathTime_ = 0;
    bool hpChanged_ = false, battleFlag_ = true;

    bool hasMorale_ = false;
    int morale_ = 0;
    float moraleTime_ = 0, numbersTime_ = 0, badgeTime_ = 0, idleTime_ = 0;
    SQUAD_SHIQI_ANIM_TYPE badge_ = MORALE_NONE;
    StatusIconStatus status_ = STATUS_NONE;

    int range_, sight_;
    float attackInterval_;
    float retargetTime_ = 10;  // searches in its first step
    bool retargetDue_ = false, inContact_ = false;
    float engagementInterval_, engagementTime_ = 0;
    int targetDistance_ = 0;
    InSight inSight_;
    bool inSightKnown_ = false;

    float speed_, speedFactor_ = 1;
    Vec2 gamePosition_, aimPoint_, velocity_, heading_{1, 0}, iconOffset_, leftCityAt_;
    bool positionValid_ = true;
    std::vector<Vec2> route_, preview_;  // the route backwards: the next point last
    QXPath prepared_;
};

// What a node of the field is, without asking the type system for every soldier in every step.
inline Soldier* asSoldier(TargetNode* node) {
    return node && node->kind() == TargetNode::Kind::soldier ? static_cast<Soldier*>(node) : nullptr;
}
inline Squad* asSquad(TargetNode* node) {
    return node && node->kind() == TargetNode::Kind::squad ? static_cast<Squad*>(node) : nullptr;
}
