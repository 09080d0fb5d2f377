#pragma once
// The player's equipment, items, gems and hero chips, kept in step with the server. Cards are another matter.

#include "Classes/model/goods_model.h"
#include "Classes/model/model_mgr.h"

// What the server says of one, new or known. Kinds that are not meant here are ignored, in both functions.
void updateGoods(ContainerType type, int dbId, const GoodsProperties& properties);
// He has it no longer. A stack of hero chips stays, empty.
void removeGoods(ContainerType type, int dbId);
