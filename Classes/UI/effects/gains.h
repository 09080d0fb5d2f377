#pragma once
// What a reward gives: as icons beforehand, and as lines that rise over the screen once the player has it.
//   addGains(row, {{gain::coins, 500}, {3003, 2}}, {20, 40});
//   tellGains({{gain::coins, 500}, {3003, 2}});

#include <string>
#include <vector>

#include "Classes/model/prize_objects.h"
#include "engine/base/geometry.h"

namespace engine {
class Node;
}

// In place of a model id, for what has none.
namespace gain {
enum : int { coins = -1, ingots = -2, experience = -3, generalPoints = -9, honour = -10, activity = -11 };
}

using Gains = std::vector<PairObject>;

// Adds up what is of one kind, and leaves out what there is none of.
void addGain(Gains& gains, int id, int count);
std::string gainName(int id);

// Small icons with their counts, from the point to the right, smaller where they need more than the room.
// Gives where they end.
float addGains(engine::Node* parent, const Gains& gains, engine::Vec2 at, float room = 740);
void tellGains(const Gains& gains);
