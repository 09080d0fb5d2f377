#pragma once
// The player's own page and the settings lie side by side.

#include "Classes/UI/components/tabs.h"

enum class PlayerTab { page, settings };

Tabs* addPlayerTabs(engine::Node* screen, PlayerTab open);
