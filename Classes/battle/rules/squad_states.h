/*
 * Gives the squad's state machine one class for each thing a squad can be doing: Enter prepares,
 * Execute runs with the seconds passed, Exit tidies up. None has fields, so whatever must last
 * from step to step is kept in the squad.
 */
#pragma once
// What a squad does.

#include "Classes/battle/rules/squad.h"

class QXSquadStateStand : public QXState<Squad> {
  public:
    void Enter(Squad& squad) override;
    void Execute(Squad& squad, float seconds) override;
};

class QXSquadStateMove : public QXState<Squad> {
  public:
    void Enter(Squad& squad) override;
    void Execute(Squad& squad, float seconds) override;
};

class QXSquadStateFight : public QXState<Squad> {
  public:
    void Enter(Squad& squad) override;
    void Exit(Squad& squad) override;
    void Execute(Squad& squad, float seconds) override;
};

// Inside a building.
class QXSquadStateCity : public QXState<Squad> {
  public:
    void Enter(Squad& squad) override;
    void Exit(Squad& squad) override;
    void Execute(Squad& squad, float seconds) override;
};

class QXSquadStateDie : public QXState<Squad> {
  public:
    void Enter(Squad& squad) override;
    void Execute(Squad& squad, float seconds) override;
};
