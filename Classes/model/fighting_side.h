#pragma once
// The line-up of another player, as arenas and profiles tell of it.

#include <vector>

#include "Classes/model/card_group_skill.h"
#include "Classes/model/card_model.h"

class CombatStatistics;
class General;

// He helps from behind, and is not shown among those who fight.
bool isAssistant(const General& general);
CardGroupSkills bondsOf(const CombatStatistics& side);
// Those who fight, in their order, with everything that makes them strong.
std::vector<engine::Ref<CardModel>> cardsOf(const CombatStatistics& side);
