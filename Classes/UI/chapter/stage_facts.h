#pragma once
// What screens tell of a stage before its battle, and what stands between the player and that battle.

#include <string>

struct PointModel;

struct StageStory {
    std::string enemies;    // their names
    std::string win, lose;  // how the battle ends
};
// From the tables and the stage's script.
StageStory readStory(const PointModel& stage);

// Easy, normal or hard; from 0.
std::string difficultyName(int difficulty);

// What the player's line-up should be worth.
int recommendedPower(const PointModel& stage, int difficulty);

// Whether the player has come that far.
bool isWithinReach(const PointModel& stage, int difficulty);
// Tells what is missing.
bool mayFight(const PointModel& stage, int difficulty);
// The answer, ActorPassIDAck, lets the player enter the battle.
void askForLeave(PointModel& stage, int difficulty);
// True, and told, when no more generals or things can be taken along.
bool isBagFull();
// Whether the player may sweep at all; tells what it takes.
bool isSweepOpen();
// Fights it again without the player; of a hero chapter all stages.
void openSweep(PointModel& stage, int difficulty);
