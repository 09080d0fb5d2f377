#pragma once
// How every screen leads into its battles.
//   enterBattle({PVE_MODE_CHAPTER, chapter, point, difficulty});

#include "Classes/model/pve_mode.h"

struct PointModel;

struct BattleChoice {
    PVEMode mode = PVE_MODE_CHAPTER;
    int chapter = 1;
    int point = 1;  // its number in the chapter; of the world boss and the guild's dungeons the stage's id
    int difficulty = 0;
    int passId = -1;              // the servers' leave to fight; -1: none yet
    float attack = 1, hp = 1;     // times the player's own
    PointModel* stage = nullptr;  // null: the one that chapter and point name
};

// Nothing of an earlier battle stays. Ask for the leave to fight after this.
void chooseBattle(const BattleChoice& choice);
// Prepares what was chosen last, and fights. False without a screen for it.
bool enterBattle();
bool enterBattle(const BattleChoice& choice);
