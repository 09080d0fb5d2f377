#pragma once
// Skills that do more than a script could say.

#include "Classes/battle/rules/skill_logic.h"

// Of the kind that the model's id stands for.
engine::Ref<SkillLogic> makeSkill(Battle& battle, SkillModel* model, Vec2 point, OWNER caster);
