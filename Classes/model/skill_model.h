#pragma once
// A skill that the player may learn and take into battle.

#include "engine/base/object.h"

class SkillModel : public engine::Object {};
