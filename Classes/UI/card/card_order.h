#pragma once
// The ways in which players sort their cards, numbered as the sort picker lists them. Manuals come last.

#include "Classes/UI/components/qx_scale_scroll_view.h"

class CardModel;

enum class CardOrder {
    starsDown,
    starsUp,
    levelDown,
    levelUp,
    hitPointsDown,
    hitPointsUp,
    damageDown,
    damageUp,
    firstNation,  // from here on the picker chooses a nation instead
    powerDown = 11,
};

// What the picker offers.
std::vector<std::string> cardOrderNames();

// Whether a stands before b, and not on a par with it.
bool goesBefore(CardOrder order, const CardModel& a, const CardModel& b);
// For lists of QXCards.
QXScaleScrollView::Compare cardOrder(CardOrder order);
