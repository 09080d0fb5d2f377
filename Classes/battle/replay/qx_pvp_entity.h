#pragma once
// One general of a replayed fight: he walks up to an enemy, strikes every two seconds, and falls.
//   qx_pvp_entity_movement.cpp, qx_pvp_entity_combat.cpp, qx_pvp_entity_states.cpp

#include <array>
#include <string>

#include "Classes/battle/rules/section_clock.h"
#include "Classes/battle/rules/state_machine.h"
#include "Classes/battle/rules/target_node.h"
#include "Classes/model/card_model.h"
#include "Classes/model/qx_soldier_data_config.h"

class FightReplay;
class General;

enum PVPOWNER { PVP_ATTACKER, PVP_DEFENDER };  // the left side, the right side

class QXPVPEntity : public TargetNode, public QXStateMachine<QXPVPEntity> {
  public:
    // Among the fighting generals of his side, from 0: five to a column, the first column in front.
    struct Place {
        int number, count;
    };
    // `strength` multiplies what the record says of him. Rolls for his speed.
    QXPVPEntity(FightReplay& fight, const General& general, PVPOWNER owner, Place place, float strength);

    PVPOWNER getPVPOwner() const { return side_; }
    int getPosID() const { return place_; }
    CardModel* card() const { return card_; }
    float zoom() const { return zoom_; }

    PROPERTY(int, HP, 0)
    PROPERTY(int, HPMax, 0)
    PROPERTY(int, DMG, 0)
    PROPERTY(int, SuperKillNum, 1)  // strikes of special force that he has left
    PROPERTY(float, SuperAtkPercent, 6)
    // The champion of the winner: twice as strong, and not to be brought below that part of his former self.
    void setAvatar(float part);
    bool isAvatar() const { return hpFloor_ >= 0; }

    // Called by his state, and after all of them.
    void Fight(float seconds);
    void UpdatePostion(float seconds);
    void setTarget(TargetNode* target) override;
    // True when he died of it.
    bool ChangeHP(int amount);
    void callTeammate();
    // For his first blow: those farther down the line are the sooner ready.
    void getReady();

    // The text that he says when he is tapped. Defenders roll the dice of the fight for it.
    std::string talk() const;

    bool fighting() const;
    bool dying() const;
    bool visible() const { return visible_; }
    void hide() { visible_ = false; }
    bool facesLeft() const { return facesLeft_; }

    // What his picture shows: a SoldierSwfState.
    const SectionClock& picture() const { return picture_; }
    const std::string& figure() const { return figure_; }
    void movePicture(float seconds);
    void PlayAnim(SoldierSwfState section, bool force);
    // The field is dark around him while he strikes with special force.
    bool inSpotlight() const { return spotlight_; }
    void closeCG();

    FightReplay& fight() const { return fight_; }

  private:
    QXPVPEntity* target() const { return static_cast<QXPVPEntity*>(getTarget()); }
    PVPOWNER enemyOwner() const { return side_ == PVP_ATTACKER ? PVP_DEFENDER : PVP_ATTACKER; }
    bool atFloor() const { return getHP() <= hpFloor_; }
    void FindTarget();
    QXPVPEntity* oppositeEnemy() const;
    QXPVPEntity* leastWantedEnemy() const;
    QXPVPEntity* getNoAvatarEnemy() const;
    Vec2 Calculate();
    Vec2 Arrive(const QXPVPEntity& enemy);
    void setVelocity(Vec2 velocity);

    void swing();
    void strike(QXPVPEntity& enemy);
    void showSuperHit(QXPVPEntity& enemy);
    void settleStalemate(QXPVPEntity& enemy);
    void showCG();

    FightReplay& fight_;
    PVPOWNER side_;
    int place_;
    engine::Ref<CardModel> card_;
    float zoom_ = 1;
    std::string figure_;  // its animation file; empty: none
    std::array<float, 6> pictureLengths_;
    SectionClock picture_;

    float maxSpeed_;
    Vec2 velocity_;
    bool facesLeft_, wantsLeft_ = facesLeft_, arrived_ = false, visible_ = true, spotlight_ = false,
                     superAttack_ = false;
    float swingTimer_ = 0, hitTimer_ = 0;
    int swings_ = 0;
    int hpFloor_ = -1;  // of a champion
};

class QXPVPEntityStateWait : public QXState<QXPVPEntity> {
  public:
    void Execute(QXPVPEntity& general, float seconds) override;
};
class QXPVPEntityStateFight : public QXState<QXPVPEntity> {
  public:
    void Enter(QXPVPEntity& general) override;
    void Exit(QXPVPEntity& general) override;
    void Execute(QXPVPEntity& general, float seconds) override;
};
class QXPVPEntityStateDie : public QXState<QXPVPEntity> {
  public:
    void Enter(QXPVPEntity& general) override;
    void Execute(QXPVPEntity& general, float seconds) override;
};
