#pragma once
// What rises from the field for a moment: numbers and words.

#include "Classes/battle/rules/battle_events.h"
#include "engine/scene/node.h"

enum class NumberOf { soldier, building };
void flyNumber(engine::Node* field, Vec2 from, NumberOf kind, const HurtNumber& number);

// One line that rises and fades.
void riseAndFade(engine::Node* field, engine::Node* word, Vec2 from, float height, float seconds);

// Why something cannot be done, above the finger that asked for it, wherever that can be read. The point is
// in the window.
void warn(engine::Node* parent, const char* nameOfText, Vec2 finger);
