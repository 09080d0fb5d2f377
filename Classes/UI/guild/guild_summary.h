#pragma once
// What is told of a guild at the left of its pages.

#include "engine/scene/node.h"

class GuildPermission;
class MyGangRes;

// Fills the panel anew, and leaves room for buttons at its lower end.
constexpr engine::Vec2 guildSummaryAt{184, 352};
constexpr engine::Size guildSummarySize{336, 656};
// Without a code for the player's own guild, his share is left out.
void showGuildSummary(engine::Node* panel, const MyGangRes& guild, const GuildPermission& levels);

// The place for everything else.
constexpr engine::Vec2 guildPageAt{360, 24};
constexpr engine::Size guildPageSize{648, 600};
// In its frame.
engine::Node* addGuildPage(engine::Node* parent);
