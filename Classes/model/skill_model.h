#pragma once
// A spell that the player may learn and take into battle. Its script says what it does and describes it.

#include <string>
#include <vector>

#include "Classes/util/property.h"
#include "engine/base/object.h"

namespace Json {
class Value;
}

struct SkillRequireChapter {
    int stageId, stars;
    std::string stageName{};  // empty for an unknown stage
};
struct SkillRequirePreSkill {
    int skillId, level;
};
struct SkillRequireItem {
    int modelId, count;
};
using SkillRequireLevelUpItem = SkillRequireItem;

class SkillModel : public engine::Object {
  public:
    explicit SkillModel(const Json::Value& row);
    // The player's own, made from its row at first use. Null when there is no such skill.
    static SkillModel* ofPlayer(int id);

    int getID() const { return id_; }
    int getSeriesID() const { return seriesId_; }  // 0 or less: not in the skill tree
    int getSubID() const { return subId_; }
    int getLevelMax() const { return levelMax_; }
    bool getIsFullScreen() const { return areaIcon_.empty(); }  // else the player aims with the area icon
    const std::string& getName() const { return name_; }
    // Of the current level and of the next one, which is empty at the highest level.
    const std::string& getDesc() const { return desc_; }
    const std::string& getPreview() const { return preview_; }
    const std::string& getSampleDesc() const { return sampleDesc_; }
    const std::string& getAreaIcon() const { return areaIcon_; }
    const std::vector<int>& getVLvlUpCost() const { return levelUpCosts_; }
    const std::string& getLuaString() const { return script_; }
    const std::vector<SkillRequireChapter>& getRequireChapter() const { return requiredChapters_; }
    const std::vector<SkillRequirePreSkill>& getRequirePreSkill() const { return requiredSkills_; }
    const std::vector<SkillRequireItem>& getRequireItem() const { return requiredItems_; }
    const std::vector<SkillRequireLevelUpItem>& getRequireLevelUpItem() const { return levelUpItems_; }
    int getRequirePlayerLevel() const { return playerLevel_; }
    int getResIDIcon() const { return iconResId_; }
    int getResIDAnim() const { return animResId_; }
    PROPERTY(int, Mana, 0)

    int getLevel() const { return level_; }
    // Describes it anew when the level differs or `force` is set.
    void setLevel(int level, bool force);

  private:
    std::string describe(int level);

    int id_, seriesId_ = 0, subId_ = 0, levelMax_, playerLevel_, iconResId_, animResId_, level_ = 0;
    std::string name_, desc_, preview_, sampleDesc_, areaIcon_, script_;
    std::vector<int> levelUpCosts_;
    std::vector<SkillRequireChapter> requiredChapters_;
    std::vector<SkillRequirePreSkill> requiredSkills_;
    std::vector<SkillRequireItem> requiredItems_;
    std::vector<SkillRequireLevelUpItem> levelUpItems_;
};
