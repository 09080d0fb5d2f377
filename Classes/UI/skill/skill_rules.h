#pragma once
// What the next level of a skill takes, and where that is found.

#include <vector>

#include "Classes/model/skill_model.h"

struct PointModel;

// The first that the player lacks, in this order.
enum class SkillLack { nothing, playerLevel, skill, stage };
SkillLack lackFor(const SkillModel& skill);
bool hasSkills(const SkillModel& skill);
bool hasStages(const SkillModel& skill);

// Nothing at the highest level.
std::vector<SkillRequireItem> itemsForNextLevel(const SkillModel& skill);
int coinsForNextLevel(const SkillModel& skill);

// Thirty pages make a book from which a skill is learned.
inline constexpr int pagesABook = 30;
inline int pageOfBook(int book) { return book - 11; }

// The dungeon that drops it; null for other items.
PointModel* dungeonWith(int itemId);
