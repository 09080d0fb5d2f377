/*
 * Answers what keeps a skill from its next level, which items and coins that level takes, and
 * which dungeon has a given item. The checks read the player's skills, stages and level when
 * called and store nothing. lackFor() puts the single checks in order and returns at the first
 * that fails.
 */
#include "Classes/UI/skill/skill_rules.h"

#include <algorithm>

#include "Classes/model/chapters.h"
#include "Classes/model/model_mgr.h"

namespace {

constexpr struct {
    int item, chapter;
} dungeons[] = {{3072, 401}, {3077, 401}, {3078, 401}, {3085, 401}, {3073, 402}, {3081, 402},
                {3082, 402}, {3074, 403}, {3087, 403}, {3075, 404}, {3083, 404}, {3084, 404},
                {3086, 404}, {3076, 405}, {3079, 405}, {3080, 405}};

// These take two kinds of items a level.
bool takesTwo(const SkillModel& skill) { return skill.getID() == 15 || skill.getID() == 16; }

}  // namespace

// Passes when no skill is required. A required skill that ofPlayer() does not find counts as
// lacking.
bool hasSkills(const SkillModel& skill) {
    const auto& needed = skill.getRequirePreSkill();
    return std::all_of(needed.begin(), needed.end(), [](const SkillRequirePreSkill& other) {
        const SkillModel* known = SkillModel::ofPlayer(other.skillId);
        return known && known->getLevel() >= other.level;
    });
}

// Unlike in hasSkills(), an entry whose stage is not found does not hold the skill back.
bool hasStages(const SkillModel& skill) {
    const auto& needed = skill.getRequireChapter();
    return std::all_of(needed.begin(), needed.end(), [](const SkillRequireChapter& other) {
        const PointModel* stage = models().getChapters()->getPoint(other.stageId);
        return !stage || stage->getAllStar() >= other.stars;
    });
}

SkillLack lackFor(const SkillModel& skill) {
    if (attribute(ACTOR_PROP_LEVEL) < skill.getRequirePlayerLevel()) return SkillLack::playerLevel;
    if (!hasSkills(skill)) return SkillLack::skill;
    return hasStages(skill) ? SkillLack::nothing : SkillLack::stage;
}

std::vector<SkillRequireItem> itemsForNextLevel(const SkillModel& skill) {
    const auto level = static_cast<size_t>(skill.getLevel());
    if (skill.getLevel() >= skill.getLevelMax()) return {};
    std::vector<SkillRequireItem> items;
    for (const SkillRequireItem& item : level == 0 ? skill.getRequireItem() : skill.getRequireLevelUpItem())
        if (item.modelId != 0) items.push_back(item);
    if (level == 0) return items;
    // The level-up items lie in one flat list, level after level. At level 3 a skill with one kind
    // takes entry 2, and one with two kinds takes entries 4 and 5. Entries with model id 0 were
    // dropped before this, so they do not count as places.
    const size_t kinds = takesTwo(skill) ? 2 : 1, first = (level - 1) * kinds;
    // A list that ends too early gives no items at all, not a part of them.
    if (first + kinds > items.size()) return {};
    const auto begin = items.begin() + static_cast<std::ptrdiff_t>(first);
    return {begin, begin + static_cast<std::ptrdiff_t>(kinds)};
}

int coinsForNextLevel(const SkillModel& skill) {
    // The current level is the index, so an unlearned skill reads entry 0. Past the end of the
    // list the cost is 0.
    const auto level = static_cast<size_t>(skill.getLevel());
    return level < skill.getVLvlUpCost().size() ? skill.getVLvlUpCost()[level] : 0;
}

PointModel* dungeonWith(int itemId) {
    for (const auto& [item, id] : dungeons)
        if (item == itemId)
            if (const ChapterModel* chapter = models().getChapters()->getChapter(id, false))
                return chapter->getPointModelByPointID(1);
    return nullptr;
}
