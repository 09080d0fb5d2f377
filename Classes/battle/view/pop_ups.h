#pragma once
// What rises from the field for a moment: numbers and words.

#include "Classes/battle/rules/battle_events.h"
#include "engine/scene/node.h"

// How a number grows, shrinks and settles on its way up, one scale after the other.
struct NumberLook {
    const char* digits;
    float grown, shrunk, settled, gone;
    float rise = 80;
};
constexpr NumberLook numberOfSoldier = {"ui/arena/num.png", 0.9f, 0.6f, 0.7f, 0.4f};
constexpr NumberLook numberOfBuilding = {"ui/mission/QianDao/shuzi.png", 1.2f, 0.8f, 1, 0.6f};
// The delay is for blows that show several numbers.
void flyNumber(engine::Node* field, Vec2 from, const NumberLook& look, const HurtNumber& number,
               float after = 0);

// One line that rises and fades.
void riseAndFade(engine::Node* field, engine::Node* word, Vec2 from, float height, float seconds);

// Why something cannot be done, above the finger that asked for it, wherever that can be read. The point is
// in the window.
void warn(engine::Node* parent, const char* nameOfText, Vec2 finger);
