/*
 * Declares a figure's states, which receive the soldier with each call and work on his fields.
 */
#pragma once
// What a figure does. The squad's state decides, but for dying.

#include "Classes/battle/rules/soldier.h"

class QXSoldierStateStand : public QXState<Soldier> {
  public:
    void Execute(Soldier& soldier, float seconds) override;
};

// Behaves just like standing; a type of its own lets is<> tell the two apart.
class QXSoldierStateMove : public QXSoldierStateStand {};

class QXSoldierStateFight : public QXState<Soldier> {
  public:
    void Enter(Soldier& soldier) override;
    void Exit(Soldier& soldier) override;
    void Execute(Soldier& soldier, float seconds) override;
};

// Lasts beyond the fall itself, as Execute must still hide the body once its picture ends.
class QXSoldierStateDie : public QXState<Soldier> {
  public:
    void Enter(Soldier& soldier) override;
    void Exit(Soldier& soldier) override;
    void Execute(Soldier& soldier, float seconds) override;
};
