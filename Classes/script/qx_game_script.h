#pragma once
// The scripts of battles: stages, skills and computer players.

#include <string>

#include "Classes/util/singleton.h"

class SkillModel;

class QXGameScript : public Singleton<QXGameScript> {
  public:
    bool openEngine(bool /*install*/) { return true; }
    void closeEngine() {}

    // Runs the skill's script, which fills the table "Skill" with the skill's id.
    void registerSkill(SkillModel* skill);
    // As the skill's script words it for the level that the skill has now. Empty without such a script.
    std::string getSkillDescript(SkillModel* skill);
};
