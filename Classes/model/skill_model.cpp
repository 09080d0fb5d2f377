/*
 * Builds a skill from its table row and keeps its level in step with the texts that its script
 * writes. ofPlayer makes a skill at first request and stores it in ModelMgr's map. The constructor
 * parses the row, looks up stage names, registers the script and describes the skill at once;
 * later changes of level go through setLevel.
 */
#include "Classes/model/skill_model.h"

#include <cstdlib>

#include "Classes/config/json_config.h"
#include "Classes/model/chapters.h"
#include "Classes/model/model_mgr.h"
#include "Classes/script/qx_game_script.h"
#include "Classes/util/fault.h"
#include "Classes/util/text.h"

namespace {

// Fills by position: the first number of a pair goes to the struct's first member, the second to
// the next. A chapter's stageName stays empty here.
template <class Requirement>
std::vector<Requirement> readPairs(const Json::Value& row, const char* column) {
    std::vector<Requirement> requirements;
    for (const std::vector<int>& pair : readGroups(cellText(row, column), 2))
        requirements.push_back({pair[0], pair[1]});
    return requirements;
}

}  // namespace

SkillModel::SkillModel(const Json::Value& row)
    : Mana_(cellNumber(row, "mana_cost")),
      id_(cellNumber(row, "id")),
      levelMax_(cellNumber(row, "max_level")),
      playerLevel_(cellNumber(row, "require_playerlevel")),
      iconResId_(cellNumber(row, "icon_res_id")),
      animResId_(cellNumber(row, "anim_res_id")),
      name_(cellText(row, "name")),
      sampleDesc_(cellText(row, "descript")),
      areaIcon_(cellText(row, "area_img")),
      script_(cellText(row, "lua_script")),
      levelUpCosts_(readNumbers(cellText(row, "levelup_cost_money"))),
      requiredChapters_(readPairs<SkillRequireChapter>(row, "require_chapter")),
      requiredSkills_(readPairs<SkillRequirePreSkill>(row, "pre_skill")),
      requiredItems_(readPairs<SkillRequireItem>(row, "require_item")),
      levelUpItems_(readPairs<SkillRequireLevelUpItem>(row, "levelup_cost_item")) {
    // Names are looked up this once, so a stage that the chapters do not know now keeps an empty
    // name.
    for (SkillRequireChapter& required : requiredChapters_)
        if (const PointModel* stage = ModelMgr::instance()->getChapters()->getPoint(required.stageId))
            required.stageName = stage->name;
    // "3,7" gives series 3 and place 7, as atoi stops at the comma. Text without a comma, or
    // starting with one, leaves both at 0.
    const std::string series = cellText(row, "series");
    const size_t comma = series.find(',');
    if (comma != std::string::npos && comma > 0) {
        seriesId_ = std::atoi(series.c_str());
        subId_ = std::atoi(series.c_str() + comma + 1);
    } else {
        REPORT_FAULT("A skill without its place in the tree");
    }
    if (script_.empty()) return;
    // Registered before setLevel, which already calls the script. Force is needed because level_
    // is 0 from the start and an equal level would return early.
    QXGameScript::instance()->registerSkill(this);
    setLevel(0, true);
}

SkillModel* SkillModel::ofPlayer(int id) {
    auto& skills = ModelMgr::instance()->getSkillModel();
    const auto known = skills.find(id);
    if (known != skills.end()) return known->second;
    // Ids count from 1 and rows from 0: id 5 reads row 4. A null row adds nothing to the map.
    const Json::Value& row =
        tableRow(JsonConfig::instance()->readJsonConfig("skill", true), id > 0 ? id - 1 : -1);
    if (row.isNull()) return nullptr;
    return skills[id] = engine::Ref<SkillModel>::adopt(new SkillModel(row));
}

// The script asks for the level while it writes.
std::string SkillModel::describe(int level) {
    level_ = level;
    return script_.empty() ? std::string() : QXGameScript::instance()->getSkillDescript(this);
}

// Level 0 is described as level 1, and its preview is level 1 too. At level 3 of 5 the text comes
// from 3 and the preview from 4. An empty text keeps the earlier ones.
void SkillModel::setLevel(int level, bool force) {
    if (level == level_ && !force) return;
    const std::string text = describe(level == 0 ? 1 : level);
    if (!text.empty()) {
        desc_ = text;
        preview_ = level == levelMax_ ? std::string() : describe(level + 1);
    }
    // describe has left level_ at the level it described last, so the real one is put back here.
    level_ = level;
}
