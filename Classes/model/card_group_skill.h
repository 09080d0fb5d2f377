#pragma once
// Generals that fight better together: a row of "card_group_skill".

#include <string>
#include <vector>

#include "engine/base/object.h"

class QXCardGroupSkillModel : public engine::Object {
  public:
    std::vector<int> card_id;  // model ids of the members
    std::string name, descript, state;
    int id = 0;
    int dmg_percent = 0, hp_percent = 0;
};

using CardGroupSkills = std::vector<engine::Ref<QXCardGroupSkillModel>>;
