#pragma once
// Everything in the player's bags, kept in step with the server.

#include <string>

#include "Classes/model/goods_model.h"
#include "Classes/model/model_mgr.h"

// What the server says of one, new or known. Other kinds than the five are ignored, in both functions.
void updateGoods(ContainerType type, int dbId, const GoodsProperties& properties);
// He has it no longer. A stack of hero chips stays, empty.
void removeGoods(ContainerType type, int dbId);

// What the one with that number is; 0 when he has none.
int modelOfOwned(ContainerType type, int dbId);

// What a kind of thing is called; empty when there is none with that model id.
std::string goodsName(int modelId);
