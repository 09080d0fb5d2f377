#pragma once
// Generals who belong to stages: they come from tables of their own, and speak.

#include <array>
#include <string>

#include "Classes/model/card_model.h"

enum HERO_SPEAK { SPEAK_BORN, SPEAK_IDLE, SPEAK_MOVE, SPEAK_KILL, SPEAK_DEAD, SPEAK_BATTLE, SPEAK_SKILL };

struct HeroLines {
    std::array<std::string, 7> texts;  // by HERO_SPEAK; empty: he says nothing then
};

// Ids above 10000 are world bosses. Null for an unknown one.
engine::Ref<CardModel> createAICard(int heroId);
