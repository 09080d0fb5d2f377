#pragma once

#include "Classes/model/card_model.h"

// A general as he joins a player: at level 1, with nothing to wear.
engine::Ref<CardModel> newCard(int modelId);
