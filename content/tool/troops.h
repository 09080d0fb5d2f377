// Whom the enemy of a stage sends, as the game announces it before the fight.
#pragma once

#include <json/json.h>

// A stage's table says who makes up each arm; those of arms that its script never sends go.
void keepOnlySentTroops(Json::Value& stage);
