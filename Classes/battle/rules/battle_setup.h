#pragma once
// Everything that a battle is made from. Several may run beside each other, each on its own sides and dice.

#include <vector>

#include "Classes/model/point_model.h"
#include "Classes/model/pve_mode.h"
#include "Classes/model/qx_player.h"
#include "Classes/model/qx_rand_gen.h"

struct BattleSetup {
    PVEMode mode = PVE_MODE_CHAPTER;
    engine::Ref<PointModel> stage;
    int difficulty = 0;
    std::vector<QXPlayer>* sides = nullptr;  // by OWNER; they and the dice outlive the battle
    QXRandGen* dice = nullptr;
    int passId = -1;                         // the servers' leave to fight; -1: none
    QXPlayer::Strength enemy = {300, 2100};  // of the stage's troops
    struct {
        int id = 0;  // his script id; 0: there is none
        int hp = 0, hpMax = 0;
    } boss{};
};

// The battle that was chosen, on the player's own side.
BattleSetup chosenBattle();
