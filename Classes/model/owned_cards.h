#pragma once
// The player's cards, kept in step with the server: line-up, assistants and handbook follow.

#include <google/protobuf/repeated_field.h>

#include "Classes/model/card_model.h"

// What the server says of a card, new or known.
void updateCard(int dbId, const GoodsProperties& properties);
// He has it no longer. Whoever still shows it may go on until the next redraw.
void removeCard(int dbId);
// Who stands in line from now on: ids row by row, each column a type of soldiers, 0 for an empty place.
void setLineUp(const google::protobuf::RepeatedField<int>& cards);
