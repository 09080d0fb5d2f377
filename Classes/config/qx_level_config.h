#pragma once
// Proves that every table is there without which the game cannot run, and prepares a battle: its stage, who
// fights for the computer, and how strong they are.

#include <string>

#include "Classes/util/property.h"

struct PointModel;

class QXLevelConfig {
  public:
    QXLevelConfig(int chapterId, int pointId) : Chapter_id_(chapterId), Point_id_(pointId) {}

    // False while something is missing.
    bool loadData(bool inBattle);
    // The first one; empty when all are there.
    static std::string missingTable();

    PROPERTY(int, Chapter_id)
    PROPERTY(int, Point_id)
    PROPERTY(int, AI_HP, 2100)
    PROPERTY(int, AI_DMG, 300)
    PROPERTY(int, AI_Power, 600)

  private:
    PointModel* chooseStage() const;
    bool prepareBattle();
    void weighEnemy(const PointModel& stage, int difficulty);
    // False while pictures or sounds of the battle are on their way; each of them has then been asked for.
    bool prepareSides(PointModel& stage, int difficulty);

    bool prepared_ = false;  // the computer's generals
};
