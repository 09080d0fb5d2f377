#pragma once
// What a victory has brought, as the servers tell it.

class PrizeGoodsInfo;
class QXTouchAbleSprite;

// `isOwned`: the prize is named by the number under which the player already owns it, else by its model.
// 0 when nobody knows it.
int modelOfPrize(const PrizeGoodsInfo& prize, bool isOwned);
bool isCard(const PrizeGoodsInfo& prize, bool isOwned);
// Null for one that nobody knows.
QXTouchAbleSprite* prizeIcon(const PrizeGoodsInfo& prize, bool isOwned);
