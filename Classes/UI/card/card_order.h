#pragma once
// The ways in which players sort their cards, numbered as the list of orders shows them. Manuals come last.

#include "Classes/UI/components/qx_scale_scroll_view.h"

class CardModel;
class QXUIEventDelegate;

enum class CardOrder {
    starsDown,
    starsUp,
    levelDown,
    levelUp,
    hitPointsDown,
    hitPointsUp,
    damageDown,
    damageUp,
    firstNation,  // from here on: one nation alone
    powerDown = 11,
};

// 0 for a real order.
int nationOf(CardOrder order);
// Lets the player choose; the delegate hears onUISort(order).
void askForOrder(engine::Node* screen, QXUIEventDelegate* delegate);

// Whether a stands before b, and not on a par with it.
bool goesBefore(CardOrder order, const CardModel& a, const CardModel& b);
// For lists of QXCards.
QXScaleScrollView::Compare cardOrder(CardOrder order);
