#pragma once
// The scripts of battles: stages, skills and computer players.

#include <string>
#include <vector>

#include "Classes/util/singleton.h"

class SkillModel;
struct PointModel;

class QXGameScript : public Singleton<QXGameScript> {
  public:
    bool openEngine(bool /*install*/) { return true; }
    void closeEngine() {}

    // False when the stage has none. What follows asks the stage that was loaded last.
    bool loadChapterScript(const PointModel* /*stage*/) { return false; }
    void releaseChapterScript() {}
    // The generals of the computer's side.
    void initAIHero() {}
    std::vector<int> getAIHeroTable(const char* /*name*/) { return {}; }

    // Runs the skill's script, which fills the table "Skill" with the skill's id.
    void registerSkill(SkillModel* skill);
    // As the skill's script words it for the level that the skill has now. Empty without such a script.
    std::string getSkillDescript(SkillModel* skill);
};
