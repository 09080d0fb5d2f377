#pragma once
// Arrows, stones and balls of light on their way.

#include "Classes/battle/rules/battle_events.h"
#include "engine/scene/node.h"

void flyMissile(engine::Node* field, const Soldier& from, Missile missile, Vec2 begin, Vec2 end);
// A burst, and the hole that it leaves for a while.
void showImpact(engine::Node* field, Vec2 at);
