#pragma once
// The player's cards, kept in step with the server: line-up, assistants and handbook follow.

#include "Classes/model/card_model.h"

// What the server says of a card, new or known.
void updateCard(int dbId, const GoodsProperties& properties);
// He has it no longer. Whoever still shows it may go on until the next redraw.
void removeCard(int dbId);
